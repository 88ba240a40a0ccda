/*
 * Lays out the page of one request: the bar, the request itself and the talk about it, with
 * RequestDetail as the shared source of state and actions. The request and the answers are rows of
 * a single list and scroll together, while the box for writing stands below it. As observers, the
 * parts redraw when the controller has read the request again, which it does after each receipt
 * and each recorded result.
 */
import { observer } from 'mobx-react-lite';
import type { AnswerRow } from '#features/messages/thread/answers.ts';
import { TalkBox, TalkRow } from '#features/messages/thread/talk-view.tsx';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { isReceiving } from '../actions';
import { DoseFigures } from '../card/dose-figures';
import { Period } from '../card/period';
import { RequestText } from '../card/request-text';
import { openDays } from './days-sheet';
import styles from './detail-page.module.css';
import { DoseCards } from './dose-card';
import { type MedicineDetailArgs, RequestDetail } from './request-detail';

interface DetailProps {
  detail: RequestDetail;
}

/**
 * Stands for the request among the answer rows and serves as its key too; being a string, it can
 * be told from the row objects by comparison.
 */
const REQUEST = 'request';

const DetailPage = observer(({ controller: detail }: { controller: RequestDetail }) => {
  const { app, request, talk } = detail;
  // Without a request there are no rows, not even answers that have already come. This goes with
  // detail.source, which covers only the request until that is there and then takes in the talk.
  const rows: (AnswerRow | typeof REQUEST)[] = request ? [REQUEST, ...talk.answers.rows] : [];
  return (
    <>
      <AppBar
        title="Đơn dặn thuốc"
        onBack={app.layers.back}
        line
        action={<BarAction detail={detail} />}
      />
      <RefreshList
        from={detail.source}
        rows={rows}
        keyOf={(row) => (row === REQUEST ? REQUEST : row.reply.id)}
        inSight={talk.inSight}
        followsEnd={talk.followsEnd}
      >
        {(row) =>
          row === REQUEST ? (
            <Request detail={detail} />
          ) : (
            <TalkRow talk={talk} row={row} look="newer" />
          )
        }
      </RefreshList>
      {request && <TalkBox talk={talk} look="newer" />}
    </>
  );
});

const BarAction = observer(({ detail }: DetailProps) => {
  // Taking receive off the object works because RequestDetail binds its methods with autoBind.
  const { app, request, isDone, receive } = detail;
  if (!request) return null;
  if (!request.isReceived) {
    return (
      <Button size="small" icon="ic_checked" busy={isReceiving(app, request)} onClick={receive}>
        Tiếp nhận
      </Button>
    );
  }
  // A request for a single day gets no tag here, as its dose card already shows the result.
  return request.lastsSeveralDays && isDone && <Tag tone="accent">{t('Đã hoàn thành')}</Tag>;
});

/** What the parents ask for, and how far it got. */
const Request = observer(({ detail }: DetailProps) => {
  const { app, request, currentDoses } = detail;
  if (!request) return null;
  // Before receipt the period shows but neither progress nor doses, since currentDoses is empty
  // then. Once received, a request for the 3rd to the 5th shows on the 4th its progress and the
  // doses of the 4th; one with a single dose shows that dose on whatever day the page is opened.
  const { child, isReceived, lastsSeveralDays } = request;
  return (
    <div className={styles.request}>
      {(lastsSeveralDays || !isReceived) && <Period of={request} />}
      {lastsSeveralDays && isReceived && (
        <Card className={styles.progress}>
          <header>
            <h2>Tình trạng dùng thuốc</h2>
            <Button
              look="text"
              size="small"
              iconAfter="ChevronRight"
              onClick={() => openDays(detail)}
            >
              Xem chi tiết
            </Button>
          </header>
          <DoseFigures of={request.counts} />
        </Card>
      )}
      <DoseCards detail={detail} request={request} doses={currentDoses} />
      <Card className={styles.content}>
        <ChildHeader fullName={child.fullName} nickname={child.nickName} photo={child.avatarUrl} />
        <RequestText of={request} layers={app.layers} signed />
      </Card>
    </div>
  );
});

/**
 * The page layer goes to the controller too, which checks that it is still open before it opens
 * the composer.
 */
export const screen = defineScreen(
  (app, args: MedicineDetailArgs, page) => new RequestDetail(app, args, page),
  DetailPage,
  { shows: ['medicine'], staleAfter: 10 },
);
