/*
 * Draws the result page: a bar to step between children, and below it the current child. Once the
 * comparison is there, a child with both values gets the growth state, the size card and the
 * charts for its age, while another gets a form to fill them in. Saving that form refreshes the
 * comparison, which then switches the page over to the cards.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { App } from '#app.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { ChartCard } from '../growth/chart-card';
import type { ChildResult } from './child-result';
import { ClassResults, type ResultArgs } from './class-results';
import { GrowthState } from './growth-state';
import styles from './result-page.module.css';
import { SizeCard } from './size-card';
import { ValueForm } from './value-form';

const ResultPage = observer(({ controller }: { controller: ClassResults }) => {
  const { app, steps } = controller;
  const { current, next, previous } = steps;
  // The key makes each child mount its own `Result`. Without it, stepping between two unmeasured
  // children would keep the state of `NotMeasured`, and with it the values of the child before.
  return (
    <>
      <AppBar title={t('Thông tin cân đo chi tiết')} onBack={app.layers.back} />
      <StepperBar title={current?.child.fullName ?? ''} onPrevious={previous} onNext={next} />
      {current && <Result key={current.child.studentId} app={app} of={current} />}
    </>
  );
});

interface ResultProps {
  app: App;
  of: ChildResult;
}

/**
 * Every chart has a `LoadState` of its own, apart from that of the comparison, so the cards can
 * show while charts are still coming.
 */
const Result = observer(({ app, of: one }: ResultProps) => (
  <PullToRefresh onRefresh={one.refresh} refreshing={one.result.state === 'refreshing'}>
    <LoadState of={one.result}>
      {(size) =>
        one.isMeasured ? (
          <div className={styles.cards}>
            <GrowthState result={size} hasBmi={one.hasBmi} />
            <SizeCard result={size} onEdit={one.edit} />
            {one.shownCharts.map((kind) => (
              <LoadState key={kind} of={one.charts[kind]}>
                {(chart) => <ChartCard kind={kind} chart={chart} />}
              </LoadState>
            ))}
          </div>
        ) : (
          <NotMeasured app={app} of={one} />
        )
      }
    </LoadState>
  </PullToRefresh>
));

/**
 * Taking these methods off their object works because `ChildResult` binds them.
 */
function NotMeasured({ app, of: { valuesToEdit, refresh } }: ResultProps) {
  // The function itself is passed, so React calls it when the form mounts and not at each render,
  // where it would update the values again during typing.
  const [values] = useState(valuesToEdit);
  return (
    <>
      <p className={styles.missing}>
        <Icon name="ic_doctor" size={48} />
        {t('empty_measurement')}
      </p>
      <ValueForm app={app} values={values} confirm={t('Xác nhận')} onSaved={refresh} />
    </>
  );
}

export const screen = defineScreen(
  (app, args: ResultArgs) => new ClassResults(app, args),
  ResultPage,
  { shows: ['measurements'] },
);
