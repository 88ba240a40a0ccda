import { eachDay, endOfMonth, endOfWeek, startOfMonth, startOfWeek } from '#text/dates.ts';

/** How far the calendars go where a screen sets no bounds: nine months back and ahead. */
export function calendarWindow(today = new Date()): { min: Date; max: Date } {
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  return { min: new Date(year, month - 9, day), max: new Date(year, month + 9, day) };
}

/** Whole weeks from Monday, filled up with the last and first days of the months beside it. */
export function weeksOf(month: Date): Date[][] {
  const days = eachDay(startOfWeek(startOfMonth(month)), endOfWeek(endOfMonth(month)));
  return Array.from({ length: days.length / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7));
}

export function monthsApart(from: Date, to: Date): number {
  return (to.getFullYear() - from.getFullYear()) * 12 + to.getMonth() - from.getMonth();
}
