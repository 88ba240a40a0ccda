/*
 * Lists the children with medicine in the chosen month, each with the figures of their doses and a
 * line on what is still to be done. The model supplies children already narrowed to the choice,
 * and a tap opens the child through it with the month and class that show. The loader goes to the
 * list beside the rows, so the list can follow the state of loading.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { DoseFigures } from '../card/dose-figures';
import { NoMedicine } from '../card/no-medicine';
import type { StudentMedicineStatusItem } from '../records';
import type { MedicineLists } from './medicine-lists';
import styles from './medicine-page.module.css';

/** The children who have medicine in the month that shows. */
export const StudentList = observer(({ lists }: { lists: MedicineLists }) => {
  // The head with its count appears just for areas that choose a class, and not above an empty
  // list. Class names stand on the rows when the whole school shows, where a name alone doesn't
  // tell the class.
  const { choice, students, shownStudents, area } = lists;
  return (
    <>
      {area.choosesClass && shownStudents.length > 0 && (
        <div className={styles.head}>
          <GroupHeader
            title={t('Học sinh có dặn thuốc trong tháng')}
            count={shownStudents.length}
            tone="danger"
          />
        </div>
      )}
      <RefreshList
        from={students}
        rows={shownStudents}
        keyOf={({ studentId }) => studentId}
        about={choice.children}
        empty={<NoMedicine in="tháng" children={choice.children} />}
        cards
      >
        {(child) => (
          <ChildRow
            fullName={child.fullName}
            nickname={child.nickName}
            photo={child.avatarUrl}
            className={choice.isWholeSchool ? child.className : undefined}
            onClick={() => lists.openStudent(child)}
            mark="arrow"
          >
            <div className={styles.student}>
              <Alert of={child} />
              <DoseFigures of={child.counts} total />
            </div>
          </ChildRow>
        )}
      </RefreshList>
    </>
  );
});

/** What is still to be done for the child. */
function Alert({ of: { newRequests, waitsToday } }: { of: StudentMedicineStatusItem }) {
  // New requests come before today's doses: with 2 of them and a dose waiting, the line reads "Có
  // 2 đơn chưa tiếp nhận" and the dose goes unmentioned until they are received.
  if (newRequests < 1 && !waitsToday) return null;
  return (
    <p className={styles.alert} data-tone="waiting">
      {newRequests > 0 ? `Có ${newRequests} đơn chưa tiếp nhận` : 'Chưa dùng thuốc hôm nay'}
    </p>
  );
}
