/*
 * Shows one request for leave as a card, in one of two forms chosen by its status. With the status
 * notAttend it borrows the card of the attendance lists, with the buttons that answersTo gives for
 * the day, and hands a press on to its parent without changing anything itself. With any other
 * status it shows the days, the child and the answer, and takes no handler.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { AbsenceAnswer, RequestLines } from '#features/attendance/child-card/absence-lines.tsx';
import { ChildCard } from '#features/attendance/child-card/child-card.tsx';
import type { ChildAction } from '#features/attendance/controls.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { isChanging } from '#features/attendance/status-changes.ts';
import { formatDays } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { answersTo } from '../answer';
import type { StudentLeaveRequest } from '../requests';
import styles from './request-card.module.css';

interface RequestCardProps {
  app: App;
  request: StudentLeaveRequest;
  /** The day for which the child would be marked. */
  date: Date;
  showsClass: boolean;
  /**
   * Gets the action alone; the parent has to know which request and which day it is for.
   */
  onAnswer: (action: ChildAction) => void;
}

/** One that waits has the ways to answer it, any other the answer. */
export const RequestCard = observer(
  ({ app, request, date, showsClass, onAnswer }: RequestCardProps) => {
    // A refused request carries notAttend as well, so lists must leave out those with isRejected,
    // or they would show here with buttons.
    if (request.status !== AttendanceStatus.notAttend) return <Answered request={request} />;
    // Options and photos are switched off, hence the two empty handlers further down.
    return (
      <ChildCard
        child={request}
        area={app.area}
        controls={{ buttons: answersTo(app, date), options: [], photos: false }}
        busy={isChanging(app, request)}
        showsClass={showsClass}
        hidesHours={false}
        run={onAnswer}
        openOptions={() => {}}
        openPhoto={() => {}}
      />
    );
  },
);

function Answered({ request }: { request: StudentLeaveRequest }) {
  return (
    <Card className={styles.card}>
      <p className={styles.days}>
        <Icon name="ic_calendar_2" />
        <span>
          {t('Nghỉ ngày')} <strong>{formatDays(request.startDate, request.endDate)}</strong>
        </span>
      </p>
      <ChildHeader
        fullName={request.fullName}
        nickname={request.nickName}
        photo={request.avatarUrl}
        className={request.className}
      />
      <RequestLines of={request} />
      <AbsenceAnswer of={request} />
    </Card>
  );
}
