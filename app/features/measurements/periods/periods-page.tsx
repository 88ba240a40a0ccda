/*
 * Shows the periods of the class, with filter chips above and a button to add one. A `PeriodList`
 * holds all state; the components observe it and hand its methods on as handlers. What fills the
 * page depends on it: no class gives a notice, no rows give `NoPeriods`, and rows give cards with
 * the floating button.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { twoDigitText } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { WithFloatingButton } from '#ui/basics/floating-button.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { PeriodCard } from './period-card';
import { PeriodList, periodKey } from './period-list';

const PeriodsPage = observer(({ controller }: { controller: PeriodList }) => {
  // Taking the methods off the controller works only because it binds them to itself.
  const { app, hasClass, periods, rows, open, create, chooseAction } = controller;
  const list = hasClass ? (
    <RefreshList
      from={periods}
      rows={rows}
      keyOf={periodKey}
      about={controller.filter}
      cards
      empty={<NoPeriods list={controller} />}
    >
      {(period) => (
        <PeriodCard
          period={period}
          onOpen={() => open(period)}
          onMore={() => chooseAction(period)}
        />
      )}
    </RefreshList>
  ) : (
    <EmptyState title={t('Giáo viên chưa được phân công giảng dạy')} />
  );
  // The floating button appears only with rows. An empty list offers its own button instead, and
  // without a class there is nothing to add to.
  return (
    <>
      <AppBar title={t('measurement')} onBack={app.layers.back} />
      <PeriodFilters list={controller} />
      {rows.length > 0 ? (
        <WithFloatingButton icon="Plus" label={t('Thêm')} onClick={create}>
          {list}
        </WithFloatingButton>
      ) : (
        list
      )}
    </>
  );
});

const PeriodFilters = observer(({ list }: { list: PeriodList }) => {
  const { total = 0, notify = 0, notNotify = 0 } = list.stats;
  // Also hides the chips before the first reply, while `stats` is still empty.
  if (total <= 0) return null;
  // The counts are the service's and not those of the loaded rows, so a chip may say 6 while no
  // such row is loaded yet. `as const` keeps the values narrow enough for `list.show`.
  const chips = [
    { value: 'all', label: t('measurement_period_total'), count: total },
    { value: 'sent', label: t('measurement_period_sent'), count: notify },
    { value: 'notSent', label: t('measurement_period_not_send'), count: notNotify },
  ] as const;
  return (
    <FilterChips
      label={t('measurement')}
      chips={chips.map(({ value, label, count }) => ({
        value,
        label: `${label}: ${twoDigitText(count)}`,
        tone: 'waiting',
      }))}
      value={list.filter}
      onChange={list.show}
    />
  );
});

const NoPeriods = observer(({ list }: { list: PeriodList }) => {
  // Under a filter, having no rows does not mean that the class has no periods, so creating the
  // first one is not suggested.
  if (list.filter !== 'all') {
    return <EmptyState picture="ic_measurement_empty" message={t('no_data')} />;
  }
  return (
    <EmptyState
      picture="ic_measurement_empty"
      title={t('measurement_period_empty')}
      message={t('measurement_period_empty_description')}
    >
      <Button onClick={list.create}>{t('measurement_create_period')}</Button>
    </EmptyState>
  );
});

/**
 * `measurements` is also the name that creating and deleting a period give as changed, so the two
 * have to stay the same.
 */
export const screen = defineScreen((app) => new PeriodList(app), PeriodsPage, {
  shows: ['measurements'],
});
