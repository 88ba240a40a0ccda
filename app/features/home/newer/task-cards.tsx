/*
 * Shows the work of the teacher as cards with a done and a total count, for meals, for going home
 * and for the monthly evaluation and measurement. They share one pattern: Counted hands over the
 * figure or undefined, the card stands without numbers while it is undefined, and it disappears
 * when the figure says there is nothing to do. Taps go back to home, which opens the page.
 */
import { AttendanceStatus } from '#features/attendance/records.ts';
import { t } from '#text/translate.ts';
import { Counted } from '../cards/counted';
import { TaskCard } from '../cards/task-card';
import type { NewerHome } from './newer-home';
import styles from './task-cards.module.css';

/** A meal is done when there is a photo of it. */
export function MealsCard({ home }: { home: NewerHome }) {
  return (
    <Counted of={home.dashboard} figure="meals">
      {(meals) => {
        const { TotalMealHasImage: done = 0, TotalMealNoImage: open = 0 } = meals ?? {};
        // Three meals with a photo and two without give 3 of 5. Without a figure total stays
        // undefined rather than 0, because done and open alone would give 0 and hide the card too
        // early.
        const total = meals && done + open;
        return (
          total !== 0 && (
            <TaskCard
              title={t('Bán trú')}
              icon="ic_dashboard_meal_icon"
              action={t('Chấm/Thêm ảnh bữa ăn')}
              actionIcon="ic_edit_new"
              object={t('bữa ăn')}
              done={done}
              total={total}
              onOpen={() => home.openMeals()}
            />
          )
        );
      }}
    </Counted>
  );
}

export function WentHomeCard({ home }: { home: NewerHome }) {
  return (
    <Counted of={home.dashboard} figure="attendance">
      {(attendance) => {
        // A figure without TotalInSchool counts as 0 and hides the card, since no child is there
        // to go home. A missing figure stays undefined and keeps it. The total is thus the
        // children in school, not the whole class.
        const total = attendance && (attendance.TotalInSchool ?? 0);
        return (
          total !== 0 && (
            <TaskCard
              title={t('Điểm danh về')}
              icon="ic_dashboard_attendance_leave_icon"
              action={t('Điểm danh')}
              actionIcon="ic_dashboard_attendance_theme"
              done={attendance?.TotalWentHome}
              total={total}
              photos={attendance?.ImageWentHomes ?? []}
              onOpen={() => home.openAttendance(AttendanceStatus.goneHome)}
            />
          )
        );
      }}
    </Counted>
  );
}

/** What is done once a month. */
export function MonthlyTasks({ home }: { home: NewerHome }) {
  return (
    <section className={styles.monthly}>
      <h2>{t('other')}</h2>
      <EvaluationCard home={home} />
      <MeasurementCard home={home} />
    </section>
  );
}

/**
 * The title is the name of the evaluation itself. A figure without a name means no card, while a
 * missing figure gives a card without title and counts. The tap hands over whatever is there, and
 * home.openEvaluation copes with undefined.
 */
function EvaluationCard({ home }: { home: NewerHome }) {
  return (
    <Counted of={home.dashboard} figure="evaluation">
      {(evaluation) =>
        (!evaluation || evaluation.EvaluationName) && (
          <TaskCard
            title={evaluation?.EvaluationName}
            icon="ic_dashboard_evaluate_icon"
            action={t('Đánh giá')}
            actionIcon="ic_dashboard_evaluate_theme"
            done={evaluation?.TotalEvaluatedStudent}
            total={evaluation?.TotalStudent}
            photos={evaluation?.AvatarList ?? []}
            onOpen={() => home.openEvaluation(evaluation)}
          />
        )
      }
    </Counted>
  );
}

/**
 * Follows the same rule as the evaluation, with the name of the period deciding whether the card
 * stays.
 */
function MeasurementCard({ home }: { home: NewerHome }) {
  return (
    <Counted of={home.dashboard} figure="measurement">
      {(period) =>
        (!period || period.MeasurementPeriodName) && (
          <TaskCard
            title={period?.MeasurementPeriodName}
            icon="ic_dashboard_meastures_icon"
            action={t('Cân đo')}
            actionIcon="ic_dashboard_measures_theme"
            done={period?.NumStudentMeasure}
            total={period?.NumStudent}
            photos={period?.AvatarList ?? []}
            onOpen={() => home.openMeasurement(period)}
          />
        )
      }
    </Counted>
  );
}
