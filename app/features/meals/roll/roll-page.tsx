/*
 * Puts the roll of one meal on the screen: the searchable bar, the choice of class and meal, the
 * filter chips and the grouped list. The state lives in a `MealRoll` made from the screen's
 * arguments; the components here read its derived values and hand its bound methods on as
 * handlers. Chips and lines are observers of their own, so each is drawn again for the values it
 * reads itself.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { SearchableAppBar } from '#ui/fields/searchable-app-bar.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { dayText } from '../day-text';
import { MealStatus, mealTitle } from '../records';
import type { MealStudentInfoArgs } from '../routes';
import { ChildMeal } from './child-meal';
import { MealRoll, type RollLine } from './meal-roll';
import styles from './roll-page.module.css';

interface PageProps {
  controller: MealRoll;
}

const RollPage = observer(({ controller: roll }: PageProps) => (
  <>
    <SearchableAppBar
      title={t('Chấm ăn')}
      subtitle={dayText(roll.args.date)}
      onBack={roll.app.layers.back}
      search={roll.search}
      onSearch={roll.find}
    />
    <div className={styles.choices}>
      {roll.mayChooseClass && (
        <Button look="text" iconAfter="ic_arrow_down" onClick={roll.chooseClass}>
          {roll.classroom.ClassName}
        </Button>
      )}
      <Button look="text" iconAfter="ic_meal_student_arrow_down" onClick={roll.chooseMeal}>
        {mealTitle(roll.meal)}
      </Button>
    </div>
    <Filters controller={roll} />
    <RefreshList
      from={roll.loaded}
      rows={roll.lines}
      keyOf={keyOf}
      about={`${roll.filter} ${roll.search ?? ''}`}
      isHead={isHead}
      cards
    >
      {(line) => <Line line={line} controller={roll} />}
    </RefreshList>
  </>
));

/**
 * `show` may be taken out of its object because the controller binds its methods. The counts are
 * of the whole class, so neither the chosen chip nor the search alters them.
 */
const Filters = observer(({ controller: { loaded, counts, filter, show } }: PageProps) => (
  <FilterChips
    label={t('Chấm ăn')}
    chips={[
      { value: 'all', label: 'Sĩ số', tone: 'leave', count: counts.all },
      {
        value: MealStatus.hasEaten,
        label: t('Có ăn'),
        tone: 'present',
        count: counts[MealStatus.hasEaten],
      },
      {
        value: MealStatus.notEaten,
        label: t('Không ăn'),
        tone: 'no-leave',
        count: counts[MealStatus.notEaten],
      },
    ]}
    value={filter}
    onChange={show}
    showZeros={loaded.value !== undefined}
  />
));

const isHead = (line: RollLine) => 'group' in line;
/**
 * A header is keyed by its title, which occurs once among the groups, and a child by its id.
 * Folding a group therefore leaves the keys of the other rows as they were.
 */
const keyOf = (line: RollLine) => ('group' in line ? line.group.title : line.studentId);

/**
 * The status is read inside this observer, so a tap draws the line again even when the list of
 * lines stays the same.
 */
const Line = observer(({ line, controller: roll }: PageProps & { line: RollLine }) => {
  if (!('group' in line)) {
    return (
      <ChildMeal
        child={line}
        status={roll.statusOf(line)}
        onMark={(status) => roll.mark(line, status)}
      />
    );
  }
  const { group, count, open } = line;
  return (
    <GroupHeader
      title={t(group.title)}
      count={count}
      tone={group.tone}
      open={open}
      onToggle={() => roll.fold(group)}
    />
  );
});

/**
 * The roll rests on both kinds of data: attendance decides the group a child stands in, and a mark
 * names `meals` as what it changes.
 */
export const screen = defineScreen(
  (app, args: MealStudentInfoArgs) => new MealRoll(app, args),
  RollPage,
  { shows: ['attendance', 'meals'] },
);
