/*
 * Checks the default calendar bounds, and that the weeks of a month are whole and repeat no day in
 * several time zones.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { formatDate, weekdayOf } from '#text/dates.ts';
import { calendarWindow, weeksOf } from './months';

// Puts the time zone back, so that one case doesn't leak into the next.
afterEach(() => vi.unstubAllEnvs());

// Nine months after 31 May would be 31 February 2025, which `Date` carries over to 3 March.
test.each([
  ['2024-01-15', '15/04/2023', '15/10/2024'],
  ['2024-05-31', '31/08/2023', '03/03/2025'],
])('the calendars of %s go from %s to %s', (today, min, max) => {
  const window = calendarWindow(new Date(today));
  expect([formatDate(window.min), formatDate(window.max)]).toEqual([min, max]);
});

// In São Paulo the 4th of November 2018 had no midnight, and the last day of February no hour 24.
test.each(['Asia/Ho_Chi_Minh', 'America/Sao_Paulo', 'Pacific/Kiritimati'])(
  'a month has each of its days once in %s',
  (zone) => {
    vi.stubEnv('TZ', zone);
    for (const month of [new Date(2018, 10, 30), new Date(2018, 1, 1)]) {
      const weeks = weeksOf(month);
      const own = weeks.flat().filter((day) => day.getMonth() === month.getMonth());
      // A repeated date would make the set smaller than the list; the count below catches a day
      // left out.
      expect(new Set(own.map((day) => day.getDate())).size).toBe(own.length);
      expect(own.length).toBe(month.getMonth() === 1 ? 28 : 30);
      for (const week of weeks) expect(week.map(weekdayOf)).toEqual([1, 2, 3, 4, 5, 6, 7]);
    }
  },
);
