import { addDays, startOfMonth, startOfWeek, weekdayOf } from '#text/dates.ts';

/** The weeks of a month begin with its first day and then with each Monday. The first one is 1. */
export function weekOfMonth(day: Date): number {
  return 1 + Math.floor((day.getDate() + weekdayOf(startOfMonth(day)) - 2) / 7);
}

export function weekAfter(start: Date): Date {
  const monday = addDays(startOfWeek(start), 7);
  return monday.getMonth() === start.getMonth() ? monday : startOfMonth(start, 1);
}

export function weekBefore(start: Date): Date {
  const lastDay = addDays(start, -1);
  const monday = startOfWeek(lastDay);
  return monday.getMonth() === lastDay.getMonth() ? monday : startOfMonth(lastDay);
}
