/*
 * Draws the children of a class, or of the whole school, from a `StudentList` that holds the
 * loader, the chosen class and the filter. The area's settings decide the layout: a grouped list
 * gets gender chips and headings by initial, an ungrouped one gets plain totals. Chips and the
 * class field call back into the controller, and the observers render again from its derived rows
 * and counts.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { SummaryFigures } from '#ui/rows/summary-figures.tsx';
import { areas } from '../areas';
import styles from './list-page.module.css';
import { StudentCard } from './student-card';
import {
  type GenderFilter,
  StudentList,
  type StudentListArgs,
  type StudentRow,
} from './student-list';

interface PageProps {
  controller: StudentList;
}

const ListPage = observer(({ controller }: PageProps) => {
  // These are read during render so that MobX tracks them: picking another class or filter draws
  // the page anew. `search` is undefined where the area has no search route, and the button is
  // then left out.
  const { app, students, rows, classroom, search } = controller;
  const { grouped, choosesClass } = areas[app.area].list;
  return (
    <>
      <AppBar
        title={
          grouped && !choosesClass && classroom.ClassName
            ? t('student_profile_title', { className: withClassTitle(classroom.ClassName) })
            : t('Hồ sơ trẻ')
        }
        onBack={app.layers.back}
        action={search && <IconButton icon="ic_search" label={t('search_hint')} onClick={search} />}
      />
      {choosesClass && <ClassField of={classroom} onPick={controller.chooseClass} />}
      {grouped ? <GenderFilters controller={controller} /> : <Totals controller={controller} />}
      <RefreshList
        from={students}
        rows={rows}
        keyOf={keyOf}
        about={controller.filter}
        isHead={(row) => 'initial' in row}
        cards
      >
        {(row) =>
          'initial' in row ? (
            <h2 className={styles.initial}>{row.initial}</h2>
          ) : (
            <StudentCard student={row} classroom={classroom} onClick={() => controller.open(row)} />
          )
        }
      </RefreshList>
    </>
  );
});

/**
 * Headings and children share one list, so the prefix keeps a heading's key apart from any student
 * id. Headings stay unique because the rows come sorted by initial, which gives each letter a
 * single heading.
 */
const keyOf = (row: StudentRow) => ('initial' in row ? `initial ${row.initial}` : row.studentId);

const filters = [
  { value: 'all', label: 'Tổng số:' },
  { value: 'boys', label: 'Nam:' },
  { value: 'girls', label: 'Nữ:' },
] as const;

/**
 * Until the children have been read, every count is 0 for lack of data; `showZeros` waits for a
 * value so that such a zero isn't taken for a real one.
 */
const GenderFilters = observer(({ controller }: PageProps) => (
  <FilterChips<GenderFilter>
    label={t('Hồ sơ trẻ')}
    chips={filters.map(({ value, label }) => ({
      value,
      label: t(label),
      count: controller.count(value),
      tone: 'waiting',
    }))}
    showZeros={controller.students.value !== undefined}
    value={controller.filter}
    onChange={controller.show}
  />
));

/** Here a child whose gender isn't known counts as a girl. */
const Totals = observer(({ controller }: PageProps) => {
  // Girls are what remains after the boys, so both figures add up to the total. With 30 children,
  // 14 boys and 2 of unknown gender this shows 16 girls, where `count('girls')` would give 14.
  const [all, boys] = [controller.count('all'), controller.count('boys')];
  return (
    <SummaryFigures
      unread={!controller.students.value}
      figures={[
        { label: `${t('Tổng số')}:`, count: all },
        { label: `${t('Bé trai')}:`, count: boys },
        { label: `${t('Bé gái')}:`, count: all - boys },
      ]}
    />
  );
});

export const screen = defineScreen(
  (app, args: StudentListArgs) => new StudentList(app, args),
  ListPage,
  { shows: ['children'] },
);
