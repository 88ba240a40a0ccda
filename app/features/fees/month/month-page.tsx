/*
 * Draws the screen of a month from its MonthFees: the bar, the search field with the filter
 * button, and a single list. The list takes the controller's flat rows, keyOf names each of them
 * and Row picks the component for its kind. Taps and typing go back to the controller, and the
 * changed state draws the page again.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { FeeStudentRow } from '../fee-student-row';
import type { Month } from '../requests';
import { FoldedGroup } from './folded-group';
import { MonthFees, type MonthRow } from './month-fees';
import styles from './month-page.module.css';
import { MonthSummary } from './month-summary';

const MonthPage = observer(({ controller }: { controller: MonthFees }) => {
  // Read while drawing inside an observer, so a change to the rows, the filter or the keyword
  // draws the page again.
  const { app, args, month, rows, filter, keyword } = controller;
  return (
    <>
      <AppBar title={`${t('Tháng ')}${args.month}/${args.year}`} onBack={app.layers.back} />
      <div className={styles.search}>
        <SearchField hint={t('Tìm kiếm học sinh')} delay={0} onSearch={controller.search} />
        <Button look="text" icon="ic_filter_payment" onClick={controller.chooseFilter}>
          Bộ lọc
        </Button>
      </div>
      <RefreshList
        from={month}
        rows={rows}
        keyOf={keyOf}
        about={`${filter} ${keyword}`}
        isHead={isHead}
        cards
      >
        {(row) => <Row row={row} controller={controller} />}
      </RefreshList>
    </>
  );
});

/**
 * This and Row are constants declared below the page that uses them. That works because the page
 * reads them only when it is drawn, after the whole module has run.
 */
const isHead = ({ kind }: MonthRow) => kind === 'head';

function keyOf(row: MonthRow): string {
  if (row.kind === 'student') return row.student.studentId;
  // The kind is part of the key because a folded group has two rows, here "head owing" and "folded
  // owing". The summary and nobody rows come at most once each, so their kind is enough.
  return 'group' in row ? `${row.kind} ${row.group.name}` : row.kind;
}

const Row = observer(({ row, controller }: { row: MonthRow; controller: MonthFees }) => {
  // Taken off the controller and called without it, which works only because MonthFees binds its
  // methods.
  const { month, open, fold } = controller;
  switch (row.kind) {
    case 'summary':
      // Nothing may be loaded yet; the empty object then lets the summary fall back on its own
      // defaults.
      return <MonthSummary summary={month.value?.summary ?? {}} />;
    case 'nobody':
      return <p className={styles.nobody}>{t('no_result')}</p>;
    case 'head': {
      const isOwing = row.group.name === 'owing';
      return (
        <GroupHeader
          title={t(isOwing ? 'Còn phải thu' : 'Đã thu')}
          count={row.group.students.length}
          tone={isOwing ? 'danger' : 'present'}
          open={row.open}
          onToggle={() => fold(row.group)}
        />
      );
    }
    case 'folded':
      // A folded group may have one child, which is drawn as an ordinary row, so opening is needed
      // here beside unfolding.
      return (
        <FoldedGroup students={row.group.students} onOpen={open} onUnfold={() => fold(row.group)} />
      );
    case 'student':
      return <FeeStudentRow student={row.student} onOpen={open} />;
  }
});

export const screen = defineScreen((app, args: Month) => new MonthFees(app, args), MonthPage, {
  shows: ['fees'],
});
