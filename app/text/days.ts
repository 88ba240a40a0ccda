/*
 * Tells whether a day is a school day, a weekend day or a holiday, and what to write on a day off.
 * Both answers rest on the same search through the holidays, and on weekdays numbered as
 * `weekdayOf` does it.
 */
import { coversDay, weekdayOf } from './dates';
import { t } from './translate';

export type EDayType = 'normal' | 'weekend' | 'holiday';

export interface HolidayRange {
  name?: string | undefined;
  start?: Date | undefined;
  end?: Date | undefined;
}

/** The weekdays without school, Monday 1 to Sunday 7. Schools write Sunday as 0 or 7. */
export function weekendWeekdays(learningDays: number[] = [1, 2, 3, 4, 5, 6]): number[] {
  // `day % 7` makes 0 of 7 and leaves the others, so [0, 1, 2, 3, 4, 5, 6] leaves no free day.
  return [1, 2, 3, 4, 5, 6, 7].filter(
    (day) => !learningDays.includes(day) && !learningDays.includes(day % 7),
  );
}

export function classifyDay(date: Date, holidays: HolidayRange[], weekendDays: number[]): EDayType {
  // Holidays go first: one that falls on a Sunday is a holiday, not a weekend.
  if (holidayOn(date, holidays)) return 'holiday';
  return weekendDays.includes(weekdayOf(date)) ? 'weekend' : 'normal';
}

export function dayOffLabel(
  date: Date | undefined,
  holidays: HolidayRange[],
  weekendDays: number[],
): string | undefined {
  if (!date) return undefined;
  const holiday = holidayOn(date, holidays);
  // A holiday without a name gives undefined, even at a weekend; so undefined doesn't prove a
  // school day.
  if (holiday) return holiday.name;
  return weekendDays.includes(weekdayOf(date)) ? t('Nghỉ cuối tuần') : undefined;
}

function holidayOn(date: Date, holidays: HolidayRange[]): HolidayRange | undefined {
  // Where ranges overlap, the first in the list wins. One without start or end covers no day.
  return holidays.find(({ start, end }) => coversDay(start, end, date));
}
