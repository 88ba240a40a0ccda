/*
 * Draws one request in the list of a day and offers the step that comes next: receiving it,
 * recording its dose, or correcting a recorded result. The card keeps no state; it reads the row
 * and passes each action to DayRequests. A tap on the card beside its buttons opens the request.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { OpenCard } from '#ui/basics/open-card.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { isRecording } from '../actions';
import styles from '../card/card.module.css';
import { DoseButtons, UnsavedLine } from '../card/dose-buttons';
import { Period } from '../card/period';
import { ReceiveButton } from '../card/receive-button';
import { ReplyButton, RequestText } from '../card/request-text';
import { outcomeOf, outcomes } from '../outcomes';
import { type DayRow, EMedicineUsedStatus } from '../records';
import type { DayRequests } from './day-requests';

interface DayCardProps {
  app: App;
  row: DayRow;
  day: DayRequests;
  /**
   * When false, the header gets no class name.
   */
  showsClass: boolean;
}

/** A request in the list of a day, with what is to be done about it next. */
export const DayCard = observer(({ app, row, day, showsClass }: DayCardProps) => {
  // Opening needs just the request, while receiving, giving and changing get the whole row, which
  // also says which dose is meant.
  const { request, dose } = row;
  const { child, isReceived } = request;
  // Counts only once the request is received: before that the foot holds the receive button,
  // whatever the status of the dose.
  const waits = dose.status === EMedicineUsedStatus.waitingForUse;
  // Not received: period with the number of days first, sender, receive button. Received and
  // waiting: status tag, replies and the two dose buttons. Received and recorded: status tag,
  // replies and the edit button in the head.
  return (
    <OpenCard
      label={`${t('Dặn thuốc')}: ${formatNameWithDetail(child.fullName, child.nickName)}`}
      onOpen={() => day.open(request)}
    >
      {!isReceived && <Period of={request} first="days" />}
      <div className={styles.head}>
        <ChildHeader
          fullName={child.fullName}
          nickname={child.nickName}
          photo={child.avatarUrl}
          className={showsClass ? child.className : undefined}
        />
        {isReceived && !waits && (
          <IconButton
            icon="ic_medicine_edit"
            label="Sửa kết quả dùng thuốc"
            disabled={isRecording(app, dose)}
            onClick={() => day.changeResult(row)}
          />
        )}
      </div>
      <RequestText
        of={request}
        layers={app.layers}
        signed={!isReceived}
        tag={isReceived && <Tag tone={outcomes[dose.status].tone}>{outcomeOf(request, dose)}</Tag>}
      />
      {isReceived && <UnsavedLine app={app} dose={dose} />}
      {isReceived ? (
        <div className={styles.foot}>
          <ReplyButton count={request.replyCount} onClick={() => day.open(request, true)} />
          {waits && (
            <DoseButtons app={app} dose={dose} onGive={(status) => day.give(row, status)} />
          )}
        </div>
      ) : (
        <ReceiveButton app={app} request={request} onReceive={() => day.receive(row)} />
      )}
    </OpenCard>
  );
});
