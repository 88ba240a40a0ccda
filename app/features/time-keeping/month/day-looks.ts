/*
 * Turns the status of a working day into a label, an icon and a tone. The calendar mark is derived
 * from the same look, so a day can't have one colour in the list and another in the month.
 */
import { t } from '#text/translate.ts';
import type { DayLook } from '#ui/dates/month-days.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import type { Tone } from '#ui/tone.ts';
import { type EmployeeAttendance, WorksheetDayStatus } from '../records';

interface WorkdayLook {
  label: string;
  icon: IconName;
  tone: Tone;
}

/** How a working day counts; nothing while there is nothing to tell of it. */
export function workdayLook(day: EmployeeAttendance): WorkdayLook | undefined {
  switch (day.EmployeeAttendanceStatus) {
    case WorksheetDayStatus.full:
    case WorksheetDayStatus.partTime:
      // The number decides here, not the status: only exactly 1 is a full day. A status of full
      // with 0.5, or with no number, still reads as half.
      return day.NumberAttendance === 1
        ? { label: t('Đủ công'), icon: 'ic_attended_mini', tone: 'present' }
        : { label: t('Nửa công'), icon: 'ic_haft_day', tone: 'waiting' };
    case WorksheetDayStatus.absent:
      return { label: t('Nghỉ phép'), icon: 'ic_absent_accept_mini', tone: 'leave' };
    case WorksheetDayStatus.absentNotReason:
      return { label: t('Không phép'), icon: 'ic_absent_refused_mini', tone: 'no-leave' };
    default:
      return undefined;
  }
}

/** The same as a mark in the calendar. */
export function dayLook(day: EmployeeAttendance | undefined): DayLook {
  const look = day && workdayLook(day);
  // An unknown day and one without a look both give an empty mark, with neither bar nor meaning.
  return look ? { bars: [look.tone], meaning: look.label } : {};
}
