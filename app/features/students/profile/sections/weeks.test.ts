/*
 * Walks through months that begin on different weekdays, forwards and back, and checks each week's
 * number and first day.
 */
import { expect, test } from 'vitest';
import { formatDate } from '#text/dates.ts';
import { weekAfter, weekBefore, weekOfMonth } from './weeks';

test.each([
  ['a month that begins on a Sunday', '2024-09-01', [1, 2, 9, 16, 23, 30]],
  ['on a Tuesday', '2024-10-01', [1, 7, 14, 21, 28]],
  ['on a Saturday', '2025-02-01', [1, 3, 10, 17, 24]],
  ['on a Monday', '2025-12-01', [1, 8, 15, 22, 29]],
])('the weeks of %s', (_, first, days) => {
  const start = new Date(`${first}T12:00`);
  // `reduce` serves as a counter: weekAfter ignores the second argument, so a slice of two entries
  // means two steps from the start.
  const walked = days.map((_, steps) => days.slice(0, steps).reduce(weekAfter, start));
  expect(walked.map((day) => [weekOfMonth(day), day.getDate()])).toEqual(
    days.map((day, index) => [index + 1, day]),
  );
  const beyond = days.reduce(weekAfter, start);
  expect([beyond.getDate(), weekOfMonth(beyond)]).toEqual([1, 1]);
  const back = days.reduce(weekBefore, beyond);
  expect(formatDate(back, 'yyyy-MM-dd')).toBe(first);
});
