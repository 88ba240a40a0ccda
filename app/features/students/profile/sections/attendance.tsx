/*
 * Shows a child's attendance for one month: a class picker where there is a choice, a month
 * stepper, the month's totals and its days. The month belongs to the page and so outlasts the
 * child, while the class and the loaded days belong to the record's attendance. Stepper and
 * calendar both report a new month to the page, which keeps them in step.
 */
import { observer } from 'mobx-react-lite';
import { AttendanceMonth } from '#features/attendance/month/attendance-month.tsx';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { MonthStepper } from '#ui/dates/month-stepper.tsx';
import { PickField } from '#ui/fields/pick-field.tsx';
import { FigureTiles } from '#ui/rows/figure-tiles.tsx';
import { areas } from '../../areas';
import styles from './section.module.css';
import type { SectionProps } from './sections';

/**
 * The picker needs a known class as well as the right to choose, so it stays away until the class
 * has been found. After a failure the card still stands below the retry line, and the month can be
 * changed there.
 */
export const Attendance = observer(({ page, record }: SectionProps) => {
  // The title is built from the page's month, so January 2026 ends in "1/2026" even before its
  // days have arrived.
  const { app, month, showMonth } = page;
  const { classroom, choosesClass, chooseClass, hasFailed, records, refresh } = record.attendance;
  return (
    <div className={styles.section}>
      {choosesClass && classroom && (
        <PickField
          label={t('Lớp')}
          value={classroom.ClassName ?? ''}
          icon="ic_arrow_down"
          onPick={chooseClass}
        />
      )}
      {hasFailed && <LoadFailureLine onRetry={refresh} />}
      <Card className={styles.card}>
        <MonthStepper
          month={month}
          onMonth={showMonth}
          title={`${t('Tháng ')}${formatDate(month, 'M/yyyy')}`}
        />
        <Figures page={page} record={record} />
        <AttendanceMonth
          month={month}
          onMonth={showMonth}
          weekendDays={app.session.weekendDays}
          records={records}
          holiday={(day) =>
            app.session.dayType(day) === 'holiday' ? app.session.dayOffLabel(day) : undefined
          }
        />
      </Card>
    </div>
  );
});

/**
 * Before the summary arrives `figures` is undefined, and so is each figure; the tiles are drawn
 * all the same and the card keeps its layout.
 */
const Figures = observer(({ page, record }: SectionProps) => {
  const figures = record.attendance.days.value?.SummaryByMonth;
  // `as const` keeps icon and tone as literal types; as plain strings they would not fit a tile
  // that takes fixed names.
  const present = {
    label: t('Đi học'),
    figure: figures?.TotalDayInSchool,
    icon: 'ic_attended_mini',
    tone: 'present',
  } as const;
  // Has no label, because the same figure is called plain leave in one set of tiles and leave with
  // permission in the other.
  const onLeave = {
    figure: figures?.TotalDayAbsence,
    icon: 'ic_absent_accept_mini',
    tone: 'leave',
  } as const;
  // Across all classes the tiles are total, present and on leave. For a single class the total
  // gives way to absence without permission, so that the two kinds of absence stand side by side.
  const ofAllClasses = areas[page.app.area].profile.attendanceOf === 'all';
  return (
    <FigureTiles
      tiles={
        ofAllClasses
          ? [
              {
                label: t('Số buổi học'),
                figure: figures?.TotalDay,
                icon: 'ic_calendar_2',
                tone: 'faint',
              },
              present,
              { ...onLeave, label: t('Nghỉ') },
            ]
          : [
              present,
              { ...onLeave, label: t('Có phép') },
              {
                label: t('Không phép'),
                figure: figures?.TotalDayAbsenceNoPermission,
                icon: 'ic_absent_refused_mini',
                tone: 'no-leave',
              },
            ]
      }
    />
  );
});
