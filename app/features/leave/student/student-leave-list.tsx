/*
 * Shows the requests of one child as cards. Loading goes by the paged list, while the rows come
 * from shown, which leaves some of the loaded ones out. Each card gets its day from dateOf, as
 * answer does, so the buttons fit the day that is then marked.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { RequestCard } from '../card/request-card';
import type { StudentLeaveRequest } from '../requests';
import type { StudentLeave } from './student-leave';

/** Fills its place and scrolls by itself. */
export const StudentLeaveList = observer(({ leave }: { leave: StudentLeave }) => (
  <RefreshList
    from={leave.requests}
    rows={leave.shown}
    keyOf={keyOf}
    empty={<EmptyState title={`${t('Không có đơn xin nghỉ nào')}!`} />}
    cards
  >
    {(request) => (
      <RequestCard
        app={leave.app}
        request={request}
        date={leave.dateOf(request)}
        showsClass={false}
        onAnswer={(action) => leave.answer(action, request)}
      />
    )}
  </RefreshList>
));

const keyOf = ({ studentLeaveRequestId }: StudentLeaveRequest) => studentLeaveRequestId;
