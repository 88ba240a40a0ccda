import type { App } from '#app.ts';
import { pickDay } from '#ui/dates/pick-day.tsx';

/** Lets the user choose a day from a calendar that shows when the school is closed. */
export function pickSchoolDay(
  { layers, session }: Pick<App, 'layers' | 'session'>,
  value: Date,
  /** Days that can't be chosen. */
  isClosed: (day: Date) => boolean = () => false,
): Promise<Date | undefined> {
  return pickDay(layers, {
    value,
    weekendDays: session.weekendDays,
    isHoliday: (day) => session.dayType(day) === 'holiday',
    isClosed,
  });
}
