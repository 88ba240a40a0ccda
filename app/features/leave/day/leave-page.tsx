/*
 * Draws a LeaveDay as an app bar, filters where the area chooses its class, and a single list. The
 * rows of the list have three shapes, which keyOf and Line tell apart by the same tests: first the
 * word 'waiting', then whether there is a sentOn. All waiting requests share one row, a group that
 * folds, while each answered request has a row of its own. Buttons call the methods of LeaveDay
 * directly, and its observed state brings the page up to date.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayDateLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { Carousel } from '#ui/lists/carousel.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { RequestCard } from '../card/request-card';
import type { StudentLeaveRequest } from '../requests';
import { LeaveDay, type LeaveDayArgs, type LeaveLine } from './leave-day';
import styles from './leave-page.module.css';

interface LeaveProps {
  leave: LeaveDay;
}

const LeavePage = observer(({ controller: leave }: { controller: LeaveDay }) => {
  const { app, area, requests, lines, waiting } = leave;
  // The waiting row keeps its key but not its place: with requests a and b the place is 'a,b', and
  // once a is answered it is 'b'.
  const placeOf = (line: LeaveLine) =>
    line === 'waiting' ? waiting.map(keyOf).join() : keyOf(line);
  return (
    <>
      <AppBar
        title={t('Đơn xin nghỉ')}
        subtitle={weekdayDateLabel(leave.date)}
        onBack={app.layers.back}
        action={
          <>
            <IconButton icon="ic_calendar_round" label={t('Chọn ngày')} onClick={leave.pickDay} />
            {area.searches && (
              <IconButton icon="ic_search_circle" label={t('search_hint')} onClick={leave.search} />
            )}
          </>
        }
      />
      {area.choosesClass && <Filters leave={leave} />}
      {leave.classroom.ClassroomId ? (
        <RefreshList from={requests} rows={lines} keyOf={keyOf} placeOf={placeOf} cards>
          {(line) => <Line leave={leave} line={line} />}
        </RefreshList>
      ) : (
        <EmptyState title={t('Giáo viên chưa được phân công giảng dạy')} />
      )}
    </>
  );
});

/**
 * The word has to be ruled out first, as the operator in throws on a string. A heading takes as
 * its key the milliseconds of the request right below it.
 */
function keyOf(line: LeaveLine): string {
  if (line === 'waiting') return line;
  return 'sentOn' in line ? `${line.sentOn.getTime()}` : line.studentLeaveRequestId;
}

/**
 * Looks only at the shape of the row, so it needs no observer; the components that read from leave
 * are observers themselves.
 */
const Line = ({ leave, line }: LeaveProps & { line: LeaveLine }) => {
  if (line === 'waiting') return <Waiting leave={leave} />;
  if ('sentOn' in line) return <h2 className={styles.sent}>Gửi ngày {formatDate(line.sentOn)}</h2>;
  return <Request leave={leave} request={line} />;
};

/**
 * The row says no more than 'waiting', so the requests are read from leave. Folding takes the
 * carousel away, but the header keeps its count.
 */
const Waiting = observer(({ leave }: LeaveProps) => (
  <>
    <GroupHeader
      title={t('Chưa xác nhận')}
      count={leave.waiting.length}
      tone="waiting"
      open={leave.isOpen}
      onToggle={leave.fold}
    />
    {leave.isOpen && (
      <Carousel rows={leave.waiting} keyOf={keyOf}>
        {(request) => <Request leave={leave} request={request} />}
      </Carousel>
    )}
  </>
));

/**
 * Cards name the class only while the whole school is listed, where children of several classes
 * stand together.
 */
const Request = observer(({ leave, request }: LeaveProps & { request: StudentLeaveRequest }) => (
  <RequestCard
    app={leave.app}
    request={request}
    date={leave.date}
    showsClass={leave.isWholeSchool}
    onAnswer={(action) => leave.answer(action, request)}
  />
));

/**
 * The only chip is always the chosen one and pressing it changes nothing; it serves to show the
 * count. Zeros are held back until there is a loaded value, so that a list still on its way
 * doesn't pass for an empty one.
 */
const Filters = observer(({ leave }: LeaveProps) => (
  <>
    <ClassField of={leave.classroom} onPick={leave.chooseClass} />
    <FilterChips
      label={t('Đơn xin nghỉ')}
      chips={[{ value: 'requests', label: t('Đơn xin nghỉ'), count: leave.count, tone: 'waiting' }]}
      value="requests"
      onChange={() => undefined}
      showZeros={leave.requests.value !== undefined}
    />
  </>
));

/**
 * LeaveDay is the controller as it stands, since it has a start and a refresh of its own.
 */
export const screen = defineScreen(
  (app, args: LeaveDayArgs) => new LeaveDay(app, args),
  LeavePage,
  { shows: ['leave', 'attendance'], staleAfter: 10 },
);
