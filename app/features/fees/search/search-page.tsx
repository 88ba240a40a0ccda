/*
 * Shows the children who still owe something, with a field to find them by name. The field passes
 * the text on without a delay, since `FeeSearch` empties the rows at once and does the waiting
 * itself. The list draws the controller's rows, and a tap on one opens that child through `open`.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { FeeStudentRow } from '../fee-student-row';
import { FeeSearch } from './fee-search';
import styles from './search-page.module.css';

const SearchPage = observer(({ controller }: { controller: FeeSearch }) => {
  // `search` and `open` can be taken off the controller because it binds its methods.
  const { app, students, search, open } = controller;
  // A new search starts with no rows, so until they are read a count would wrongly say 0.
  const isUnread = students.state === 'loading' || students.state === 'error';
  return (
    <>
      <AppBar title={t('Thu tiền')} onBack={app.layers.back} />
      <div className={styles.head}>
        <SearchField hint={t('Tìm kiếm học sinh')} delay={0} onSearch={search} autoFocus />
        <GroupHeader
          title={t('Còn phải thu')}
          count={isUnread ? undefined : students.rows.length}
          tone="danger"
        />
      </div>
      <RefreshList
        from={students}
        rows={students.rows}
        keyOf={({ studentId }) => studentId}
        empty={<EmptyState picture="ic_no_data_fee" />}
        cards
      >
        {(student) => <FeeStudentRow student={student} onOpen={open} />}
      </RefreshList>
    </>
  );
});

export const screen = defineScreen((app) => new FeeSearch(app), SearchPage, {
  shows: ['fees'],
});
