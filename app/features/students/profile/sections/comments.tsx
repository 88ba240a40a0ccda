/*
 * Shows the comments of one week, a card for each day, with a stepper in areas that allow any
 * week. The page owns the week; the record loads from that day to the end of its week.
 */
import { observer } from 'mobx-react-lite';
import { CommentDayCard } from '#features/comments/day-card/comment-day-card.tsx';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { areas } from '../../areas';
import styles from './section.module.css';
import type { SectionProps } from './sections';
import { weekOfMonth } from './weeks';

/**
 * Number and month both come from the week's first day, as weeks are cut at the month's edge: 9
 * September 2024 gives week 3 of 09/2024, after those of the 1st and the 2nd.
 */
export const Comments = observer(({ page, record }: SectionProps) => {
  const { app, week } = page;
  return (
    <>
      {areas[app.area].profile.anyWeek && (
        <StepperBar
          title={`Tuần ${weekOfMonth(week)} - ${t('Tháng ')}${formatDate(week, 'MM/yyyy')}`}
          onPrevious={page.showPreviousWeek}
          onNext={page.showNextWeek}
        />
      )}
      <div className={styles.section}>
        <LoadState of={record.comments}>
          {(days) =>
            days.length > 0 ? (
              days.map((day, index) => (
                <CommentDayCard key={day.CommentDate ?? index} day={day} layers={app.layers} />
              ))
            ) : (
              <EmptyState message="Chưa có nhận xét nào" />
            )
          }
        </LoadState>
      </div>
    </>
  );
});
