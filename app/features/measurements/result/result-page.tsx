import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { ChartCard } from '../growth/chart-card';
import { ChildResult, type ResultArgs } from './child-result';
import { GrowthState } from './growth-state';
import styles from './result-page.module.css';
import { SizeCard } from './size-card';
import { ValueForm } from './value-form';

const ResultPage = observer(({ controller }: { controller: ChildResult }) => {
  const { app, child, result, refresh, step } = controller;
  return (
    <>
      <AppBar title={t('Thông tin cân đo chi tiết')} onBack={app.layers.back} />
      <StepperBar title={child.fullName ?? ''} onPrevious={() => step(-1)} onNext={() => step(1)} />
      <PullToRefresh onRefresh={refresh} refreshing={result.state === 'refreshing'}>
        <LoadState of={result}>
          {(size) =>
            controller.isMeasured ? (
              <div className={styles.cards}>
                <GrowthState result={size} hasBmi={controller.hasBmi} />
                <SizeCard result={size} onEdit={controller.edit} />
                {controller.shownCharts.map((kind) => (
                  <LoadState key={kind} of={controller.charts[kind]}>
                    {(chart) => <ChartCard kind={kind} chart={chart} />}
                  </LoadState>
                ))}
              </div>
            ) : (
              <NotMeasured key={child.studentId} of={controller} />
            )
          }
        </LoadState>
      </PullToRefresh>
    </>
  );
});

function NotMeasured({ of: { app, valuesToEdit, refresh } }: { of: ChildResult }) {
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
  (app, args: ResultArgs) => new ChildResult(app, args),
  ResultPage,
  { shows: ['measurements'] },
);
