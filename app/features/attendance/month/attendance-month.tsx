import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { isSameDate } from '#text/dates.ts';
import { type TextKey, t } from '#text/translate.ts';
import { MonthGrid } from '#ui/dates/month-grid.tsx';
import type { Tone } from '#ui/tone.ts';
import { AttendanceStatus } from '../records';
import type { DayRecord } from '../rows';

const looks: Record<AttendanceStatus, { tone: Tone; meaning: TextKey } | undefined> = {
  [AttendanceStatus.notAttend]: undefined,
  [AttendanceStatus.attended]: { tone: 'present', meaning: 'Đi học' },
  [AttendanceStatus.goneHome]: { tone: 'present', meaning: 'Đi học' },
  [AttendanceStatus.absent]: { tone: 'leave', meaning: 'Nghỉ có phép' },
  [AttendanceStatus.absentNoPermission]: { tone: 'no-leave', meaning: 'Nghỉ không phép' },
};

interface AttendanceMonthProps
  extends Pick<
    ComponentProps<typeof MonthGrid>,
    'month' | 'onMonth' | 'min' | 'max' | 'weekendDays'
  > {
  records: readonly DayRecord[];
  /** Days of school that nobody has marked. */
  unmarked?: readonly Date[];
  /** The name of a day without school, which has a ring around it. */
  holiday?: (day: Date) => string | undefined;
  /** Without it no day can be tapped. */
  onRecord?: (record: DayRecord) => void;
}

/** A child's month, each day in the colour of what was recorded. */
export const AttendanceMonth = observer(
  ({ records, unmarked = [], holiday, onRecord, ...calendar }: AttendanceMonthProps) => {
    /** Where two classes have recorded the same day, the child was at school if it was in one. */
    const recordOf = (day: Date) => {
      const ofDay = records.filter((record) => isSameDate(record.day, day));
      return ofDay.find(({ status }) => looks[status]?.tone === 'present') ?? ofDay[0];
    };
    const isUnmarked = (day: Date) => unmarked.some((other) => isSameDate(other, day));
    return (
      <MonthGrid
        {...calendar}
        look={(day, outside) => {
          if (outside) return {};
          const look = looks[recordOf(day)?.status ?? AttendanceStatus.notAttend];
          const dot = isUnmarked(day) ? 'waiting' : undefined;
          const meaning = look?.meaning ?? (dot && 'Chưa điểm danh');
          const off = look || dot ? undefined : holiday?.(day);
          return {
            tone: look?.tone,
            dot,
            ring: !!off,
            idle: !onRecord,
            meaning: meaning ? t(meaning) : off,
          };
        }}
        onDay={(day) => {
          const record = recordOf(day);
          if (record) onRecord?.(record);
        }}
      />
    );
  },
);
