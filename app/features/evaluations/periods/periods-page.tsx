/*
 * Shows the evaluation periods of a class and defines three screens that differ only in their
 * route. Each screen builds its own controller, which decides the look and whether a class can be
 * chosen; the page reads from it and passes taps back. Without a class a message takes the place
 * of the list. Rows are keyed by class and period together, so equal period ids in two classes
 * stay apart.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { twoDigitText } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { SummaryFigures } from '#ui/rows/summary-figures.tsx';
import { EvaluationPeriods, type PeriodsRoute } from './evaluation-periods';
import { PeriodCard } from './period-card';

const PeriodsPage = observer(({ controller }: { controller: EvaluationPeriods }) => {
  const { app, classroom, look, periods } = controller;
  // Before anything is read this is empty as well, so the figures get unread to tell that from a
  // true zero.
  const all = periods.value ?? [];
  // Unsent periods are the rest: of 5 periods with 2 sent, the figures are 05, 02 and 03.
  const sent = all.filter(({ isSent }) => isSent).length;
  return (
    <>
      <AppBar title={look.periodsTitle()} onBack={app.layers.back} line />
      {look.countsPeriods && (
        <SummaryFigures
          unread={!periods.value}
          figures={[
            { label: `${t('Tổng số')}:`, count: twoDigitText(all.length) },
            { label: `${t('Đã gửi')}:`, count: twoDigitText(sent) },
            { label: `${t('Chưa gửi')}:`, count: twoDigitText(all.length - sent) },
          ]}
        />
      )}
      {controller.choosesClass && <ClassField of={classroom} onPick={controller.chooseClass} />}
      {classroom.ClassroomId ? (
        <RefreshList
          from={periods}
          rows={all}
          keyOf={({ classroomId, evaluationId }) => `${classroomId} ${evaluationId}`}
          empty={
            <EmptyState
              picture="ic_empty_assessment"
              message={`${t('Không có kỳ đánh giá nào')}!`}
            />
          }
          cards
        >
          {(evaluation) => (
            <PeriodCard
              evaluation={evaluation}
              look={look}
              showsClass={controller.isWholeSchool}
              onOpen={controller.open}
            />
          )}
        </RefreshList>
      ) : (
        <EmptyState title={t('Giáo viên chưa được phân công giảng dạy')} />
      )}
    </>
  );
});

/**
 * The route is bound here, so the controller gets it without any arguments from whoever opens the
 * screen.
 */
const screenOf = (route: PeriodsRoute) =>
  defineScreen((app) => new EvaluationPeriods(app, route), PeriodsPage, {
    shows: ['evaluations'],
    counts: ['evaluations'],
  });

export const classicScreen = screenOf('/monthAcademicAssessment');
export const choiceScreen = screenOf('/monthAcademicAssessmentClone');
export const newerScreen = screenOf('/teacher-new/monthAcademicAssessment');
