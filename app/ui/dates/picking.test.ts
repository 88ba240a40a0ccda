/*
 * Checks what a tap on a calendar day does to a range and to a choice among marked days. Both
 * functions take the present choice and return the next one, so the tests need no page, only days
 * fed in and results compared. Times of day are mixed in, since a match must depend on the day
 * alone.
 */
import { expect, test } from 'vitest';
import { formatDate } from '#text/dates.ts';
import { pickInRange, pickMarkedDay, type RangeChoice } from './picking';

const march = (day: number, hour = 0) => new Date(2024, 2, day, hour);

test.each<[string, number[], [number, number, RangeChoice['next']]]>([
  ['a first tap starts a range of one day', [10], [10, 10, 'end']],
  ['a later day ends it', [10, 14], [10, 14, 'start']],
  ['the same day ends it too', [10, 10], [10, 10, 'start']],
  ['an earlier day starts it anew', [10, 8], [8, 8, 'end']],
  ['a third tap starts another', [10, 14, 12], [12, 12, 'end']],
])('range: %s', (_case, taps, [start, end, next]) => {
  // Dates from forms carry a time of day; the days from the calendar don't.
  const form: RangeChoice = { start: march(1, 15), end: march(2, 15), next: 'start' };
  // Each tap works on the result of the one before: 10 gives 10 to 10 with the end next, then 8
  // lies before 10 and starts again at 8.
  const choice = taps.map((day) => march(day)).reduce(pickInRange, form);
  expect([choice.start.getDate(), choice.end.getDate(), choice.next]).toEqual([start, end, next]);
});

test('a range that starts today at noon can end today', () => {
  // The tap is midnight, twelve hours before the start, yet zero days away, so it ends the range.
  const choice: RangeChoice = { start: march(10, 12), end: march(10, 12), next: 'end' };
  expect(pickInRange(choice, march(10))).toMatchObject({ start: march(10, 12), next: 'start' });
});

test.each([
  ['a marked school day is chosen', 6, undefined, 6],
  ['a day without a mark is not', 7, undefined, undefined],
  ['nor does it take the choice away', 7, 6, 6],
  ['a marked Sunday is not', 10, 6, 6],
  ['the chosen day is taken back', 6, 6, undefined],
])('marked days: %s', (_case, tapped, chosen, expected) => {
  // Marks are at nine, taps at midnight and the chosen day at seven, so comparing exact times
  // would find no match.
  const marked = [march(6, 9), march(10, 9)];
  const result = pickMarkedDay(
    march(tapped),
    (chosen && march(chosen, 7)) || undefined,
    marked,
    [7],
  );
  expect(formatDate(result)).toBe(expected ? formatDate(march(expected)) : '');
});
