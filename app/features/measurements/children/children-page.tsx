/*
 * Shows the children of one measurement period as cards to type into, with filter chips above and,
 * below, either the keyboard steps or the bar that sends the results. The screen definition makes
 * a PeriodChildren from the app, the arguments and the page, and its fields and getters supply
 * what is drawn here. The components keep none of that state themselves: taps call the controller,
 * and the observers draw again when what they have read changes.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { ActionLine } from '#ui/basics/action-line.tsx';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildCard } from './child-card';
import styles from './children-page.module.css';
import { KeyboardSteps } from './keyboard-steps';
import {
  type ChildFilter,
  type ChildRow,
  type PeriodArgs,
  PeriodChildren,
} from './period-children';
import { useSteadyField } from './steady-field';

const ChildrenPage = observer(({ controller }: { controller: PeriodChildren }) => {
  // PeriodChildren binds its methods itself, so open still works when taken off the controller.
  const { app, args, children, rows, filter, open, typing, maySend } = controller;
  const steadyField = useSteadyField();
  return (
    <>
      <AppBar title={args.measurementPeriod.MeasurementPeriodName} onBack={app.layers.back} />
      <ChildFilters of={controller} />
      <div className={styles.list} {...steadyField}>
        <RefreshList
          from={children}
          rows={rows}
          keyOf={keyOf}
          placeOf={placeOf}
          about={filter}
          cards
          empty={<NoChildren />}
        >
          {({ values }) => <ChildCard values={values} onOpen={() => open(values)} />}
        </RefreshList>
      </div>
      {typing ? <KeyboardSteps {...typing} /> : maySend && <SendBar of={controller} />}
    </>
  );
});

/**
 * Each load builds new row objects; the student's id is what stays the same for a child.
 */
const keyOf = ({ values }: ChildRow) => values.child.studentId;
/** Measured children stand last. */
const placeOf = (row: ChildRow) => `${keyOf(row)} ${row.known}`;

const filters = [
  { value: 'all', label: 'Tổng số:' },
  { value: 'measured', label: 'Đã cân đo:' },
  { value: 'notMeasured', label: 'Chưa cân đo:' },
] as const;

const ChildFilters = observer(({ of: list }: { of: PeriodChildren }) => {
  // Counts without regard to the chosen filter, so the chips stay when only that filter has no
  // children, and she can switch back.
  if (list.count('all') === 0) return null;
  return (
    <FilterChips<ChildFilter>
      label={t('measurement')}
      chips={filters.map(({ value, label }) => ({
        value,
        label: t(label),
        count: list.count(value),
        tone: 'waiting',
      }))}
      showZeros
      value={list.filter}
      onChange={list.show}
    />
  );
});

function NoChildren() {
  return (
    <EmptyState
      picture="ic_measurement_empty_female"
      message={t('Chưa có học sinh nào cho đợt cân đo này')}
    />
  );
}

/**
 * The button is disabled while the list's values equal those last sent; a save here or a changed
 * value from a load enables it again.
 */
const SendBar = observer(({ of: list }: { of: PeriodChildren }) => (
  <PageFoot>
    <ActionLine icon="ic_attendance_notify" text={t('measurement_send_measure_result_description')}>
      <Button disabled={list.justSent} onClick={list.send}>
        {t('sent_notification')}
      </Button>
    </ActionLine>
  </PageFoot>
));

export const screen = defineScreen(
  (app, args: PeriodArgs, page) => new PeriodChildren(app, args, page),
  ChildrenPage,
  { shows: ['measurements'] },
);
