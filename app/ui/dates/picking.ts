import { daysBetween, isSameDate, weekdayOf } from '#text/dates.ts';

export interface DayRange {
  start: Date;
  end: Date;
}

export interface RangeChoice extends DayRange {
  /** Which end the next tap sets. */
  next: 'start' | 'end';
}

export function pickInRange(choice: RangeChoice, day: Date): RangeChoice {
  if (choice.next === 'start' || daysBetween(choice.start, day) < 0) {
    return { start: day, end: day, next: 'end' };
  }
  return { start: choice.start, end: day, next: 'start' };
}

/** Where only marked school days can be chosen. A second tap on the chosen day takes it back. */
export function pickMarkedDay(
  day: Date,
  chosen: Date | undefined,
  marked: readonly Date[],
  weekendDays: readonly number[],
): Date | undefined {
  if (isSameDate(day, chosen)) return undefined;
  const allowed =
    !weekendDays.includes(weekdayOf(day)) && marked.some((mark) => isSameDate(mark, day));
  return allowed ? day : chosen;
}
