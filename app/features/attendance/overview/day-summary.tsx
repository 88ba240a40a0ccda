/*
 * Sums up a day in one of two forms that the area chooses: plain figures, or chips that also
 * switch the tab. Both take their counts from AttendanceDay; the plain figures also go through its
 * rows to find who is still at school. A chip calls day.show, and the observers then draw the new
 * tab.
 */
import { observer } from 'mobx-react-lite';
import { twoDigitText } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { SummaryFigures } from '#ui/rows/summary-figures.tsx';
import type { AttendanceArea } from '../areas';
import type { AttendanceDay } from '../day/attendance-day';
import { tabOfStatus } from '../day/groups';
import { hasGoneHome } from '../rows';
import styles from './bars.module.css';

interface DaySummaryProps {
  day: AttendanceDay;
  area: AttendanceArea;
}

/** How many children are in each state; where they stand in tabs, the way to the other tabs. */
export const DaySummary = observer(({ day, area }: DaySummaryProps) => {
  // This comes first, so an area that sums up shows plain figures even if the day has tabs.
  if (area.sumsUp) return <ClassFigures day={day} />;
  if (!day.hasTabs) return null;
  const { notAttend, inSchool, absent } = day.counts;
  return (
    <div className={styles.tabs}>
      <FilterChips
        label={t('attendance_title')}
        chips={[
          { value: 'notAttend', label: t('not_attend'), count: notAttend, tone: 'waiting' },
          { value: 'inSchool', label: t('in_school'), count: inSchool, tone: 'present' },
          { value: 'absent', label: t('absent'), count: absent, tone: area.absentTabTone },
        ]}
        value={day.tab}
        onChange={(tab) => void day.show({ tab })}
        showZeros={day.isCounted}
      />
      {/* Where the children are missing too, another try for them also brings the figures. */}
      {day.figures.failed && !day.children.failed && (
        <LoadFailureLine onRetry={day.figures.refresh} />
      )}
    </div>
  );
});

const ClassFigures = observer(({ day }: { day: AttendanceDay }) => {
  const { notAttend, inSchool, absent } = day.counts;
  const { rows } = day.children;
  // The counts don't tell who has left, so this goes through the rows: of five children in the
  // inSchool group, two of them gone home, three remain.
  const notHome = rows.filter((row) => tabOfStatus(row.status) === 'inSchool' && !hasGoneHome(row));
  // The last figure follows the course of the day. With 4 unmarked children it shows those 4; once
  // that count is 0, it shows how many haven't gone home yet.
  const last =
    notAttend > 0
      ? { label: t('Chưa điểm danh'), count: notAttend }
      : { label: t('Chưa về'), count: notHome.length };
  // The first figure sets the children at school against all loaded rows: 12 of 30 reads 12/30.
  return (
    <SummaryFigures
      figures={[
        {
          label: `${t('Đi học')}:`,
          count: `${twoDigitText(inSchool)}/${twoDigitText(rows.length)}`,
        },
        { label: `${t('Nghỉ')}:`, count: twoDigitText(absent) },
        { label: `${last.label}:`, count: twoDigitText(last.count) },
      ]}
    />
  );
});
