/*
 * Shows what one child is charged, a card for each period and a bar at the foot for paying. The
 * screen builds one `ChildPeriods` from its arguments, and the list, the cards and the bar all
 * draw from it. A choice made on a card therefore shows in the bar at once, with no state kept
 * here.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { withChildTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { Details } from '#ui/texts/details.tsx';
import { periodKey } from '../records';
import styles from './child-page.module.css';
import { ChildPeriods, type ChildPeriodsArgs } from './child-periods';
import { PeriodCard } from './period-card';
import { SelectionBar } from './selection-bar';

const ChildPage = observer(({ controller }: { controller: ChildPeriods }) => {
  const { app, args, periods } = controller;
  // Month and year are optional; without a month the subtitle is left out.
  const { student, month, year } = args;
  // The nickname and the class may both be missing, and empty ones are dropped, so the brackets
  // appear only around something.
  const details = [withChildTitle(student.nickName), student.className].filter(Boolean);
  return (
    <>
      <AppBar
        title={
          <span className={styles.child}>
            {student.fullName}{' '}
            {details.length > 0 && (
              <small className={styles.details}>
                (<Details texts={details} />)
              </small>
            )}
          </span>
        }
        subtitle={month && `${t('Tháng ')}${month}/${year}`}
        onBack={app.layers.back}
      />
      <RefreshList
        from={periods}
        rows={periods.value ?? []}
        keyOf={periodKey}
        empty={<EmptyState picture="ic_no_data_fee" message={t('Chưa có kỳ thu nào')} />}
        cards
      >
        {(period) => <PeriodCard controller={controller} period={period} />}
      </RefreshList>
      <SelectionBar controller={controller} />
    </>
  );
});

export const screen = defineScreen(
  (app, args: ChildPeriodsArgs) => new ChildPeriods(app, args),
  ChildPage,
  { shows: ['fees'] },
);
