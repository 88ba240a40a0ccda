/*
 * Draws day.lines, one flat list in which heads of groups and children alternate, or the day's
 * notice in its place. A group whose children stand side by side brings them along in a carousel;
 * the children of other groups are lines of their own. Taps go back to the controller, and the
 * observers redraw from the day's state.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Carousel } from '#ui/lists/carousel.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { areas } from '../areas';
import { ChildCard } from '../child-card/child-card';
import type { DayController } from './day-controller';
import styles from './day-list.module.css';
import type { DayChild, DayGroup } from './groups';

interface DayListProps {
  controller: DayController;
  /** Stands in the place of the children when there are none. */
  empty?: ReactNode;
}

/** The children of the day that shows, or why there are none. */
export const DayList = observer(({ controller, empty }: DayListProps) => {
  const { day } = controller;
  if (day.notice) {
    return (
      <div className={styles.notice}>
        <EmptyState title={day.notice} />
      </div>
    );
  }
  return (
    <RefreshList
      from={day.children}
      rows={day.lines}
      keyOf={keyOf}
      placeOf={placeOf}
      about={day.tab}
      isHead={(line) => isGroup(line) && !line.sideBySide}
      empty={empty || undefined}
      cards
    >
      {(line) =>
        isGroup(line) ? (
          <Group group={line} controller={controller} />
        ) : (
          <Child child={line} controller={controller} />
        )
      }
    </RefreshList>
  );
});

/**
 * Tells the two kinds of line apart by a field that children lack; a child's row must not gain one
 * called rows.
 */
const isGroup = (line: DayGroup | DayChild): line is DayGroup => 'rows' in line;
/**
 * Heads and children share one set of keys, so a student's id must differ from group names such as
 * 'absent'.
 */
const keyOf = (line: DayGroup | DayChild) => (isGroup(line) ? line.name : line.studentId);
/** A card's height depends on the state that it shows. */
const placeOf = (line: DayGroup | DayChild): string => {
  // While before is set, its status counts: child s1 gives 's1 0' until the old state is dropped,
  // then the new status.
  if (!isGroup(line)) return `${line.studentId} ${(line.before ?? line).status}`;
  // A carousel is a single line, so its place includes each child in it, as in 'leaveRequests,s1
  // 0,s2 0'.
  return line.sideBySide ? [line.name, ...line.rows.map(placeOf)].join() : line.name;
};

interface GroupProps {
  group: DayGroup;
  controller: DayController;
}

/** The head of a group, with its children where they stand beside one another. */
const Group = ({ group, controller }: GroupProps) => {
  const { name, title, count, tone, rows, sideBySide, expanded } = group;
  // Passed on only for groups that aren't side by side; the head of a carousel gets no toggle.
  const folds = { open: expanded, onToggle: () => controller.day.fold(name) };
  return (
    <>
      <GroupHeader title={title} count={count} tone={tone} {...(!sideBySide && folds)} />
      {sideBySide && (
        <Carousel rows={rows} keyOf={keyOf}>
          {(child) => <Child child={child} controller={controller} />}
        </Carousel>
      )}
    </>
  );
};

interface ChildProps {
  child: DayChild;
  controller: DayController;
}

/** Drawn anew only when this child changes, however often the list does. */
const Child = observer(({ child, controller }: ChildProps) => {
  const { app, day, run, openOptions, openPhoto } = controller;
  // Just after a mark the card still shows the old state with its controls, and gets the new row
  // as outcome.
  const shown = child.before ?? child;
  return (
    <ChildCard
      child={shown}
      outcome={child.before && child}
      area={app.area}
      controls={day.controlsOf(shown)}
      busy={day.isChanging(child)}
      showsClass={day.showsClasses}
      hidesHours={day.hidesHours}
      tagsRequests={areas[app.area].tagsRequests}
      run={run}
      openOptions={openOptions}
      openPhoto={openPhoto}
    />
  );
});
