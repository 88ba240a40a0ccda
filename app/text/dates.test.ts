/*
 * Pins down how dates are read from the service, written by pattern and counted by calendar day.
 * Tables pair inputs with the expected result, mostly as formatted text, so that a wrong hour or
 * day shows at once. The last group runs in two time zones whose clocks change, where a day may
 * have 23 or 25 hours and elapsed time no longer tells the number of days.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import * as dates from './dates';

/**
 * Give it a time as well: Date reads a text with a time but no zone as local, a bare date as UTC.
 */
const at = (text: string) => new Date(text);
const written = (date: Date | undefined) => dates.formatDate(date, 'yyyy-MM-dd HH:mm:ss.SSS');

test.each([
  ['2024-03-05T07:30:09', '2024-03-05 07:30:09.000'],
  ['2024-03-05T07:30:09.1234567', '2024-03-05 07:30:09.123'],
  ['2024-03-05 07:30:09.120', '2024-03-05 07:30:09.120'],
  ['2024-03-05T07:30', '2024-03-05 07:30:00.000'],
  ['2024-03-05', '2024-03-05 00:00:00.000'],
  ['', ''],
  [undefined, ''],
  ['05/03/2024', ''],
  ['2024-13-05T07:30:00', ''],
  ['2024-03-05T7h30', ''],
  ['0001-01-01T00:00:00', ''],
  ['0001-01-01T00:00:00Z', ''],
  ['1900-01-01T00:00:00', ''],
])('reads the service date %j', (text, expected) => {
  expect(written(dates.readServerTime(text))).toBe(expected);
});

test.each(['2024-03-05T07:30:00Z', '2024-03-05T14:30:00+07:00', '2024-03-04T22:30:00.0-09:00'])(
  'reads the moment %s',
  (text) => {
    // Months count from 0 here, so 2 is March. 14:30 at +07:00 and 22:30 the evening before at
    // -09:00 are both 07:30 UTC.
    expect(dates.readServerTime(text)).toEqual(new Date(Date.UTC(2024, 2, 5, 7, 30)));
  },
);

// The case of the letters matters: at 09:07:33.045, SSS gives the milliseconds, 045, but mmm the
// minutes in three digits, 007.
test.each([
  ['dd/MM/yyyy', '05/03/2024'],
  ['M/dd/yyyy', '3/05/2024'],
  ['M-dd-yyyy', '3-05-2024'],
  ['MM-dd-yyyy', '03-05-2024'],
  ['yyyy-MM-ddTHH:mm:ss', '2024-03-05T09:07:33'],
  ['yyyy-MM-ddTHH:mm:ss.SSS', '2024-03-05T09:07:33.045'],
  ['yyyy-MM-ddTHH:mm:ss.mmm', '2024-03-05T09:07:33.007'],
  ['HH:mm, dd/MM/yyyy', '09:07, 05/03/2024'],
  ['yyMMdd_HHmmss', '240305_090733'],
])('writes %s', (pattern, expected) => {
  expect(dates.formatDate(at('2024-03-05T09:07:33.045'), pattern)).toBe(expected);
});

// Weeks begin on Monday, so Sunday 10 March goes back six days to the 4th. The bounds of a week
// keep the hour; those of a month fall on midnight.
test.each([
  [dates.startOfWeek, '2024-03-10T08:15', '2024-03-04 08:15'],
  [dates.startOfWeek, '2024-03-04T08:15', '2024-03-04 08:15'],
  [dates.endOfWeek, '2024-02-26T08:15', '2024-03-03 08:15'],
  [dates.startOfMonth, '2024-02-15T08:15', '2024-02-01 00:00'],
  [dates.endOfMonth, '2024-02-15T08:15', '2024-02-29 00:00'],
  [(date: Date) => dates.startOfMonth(date, 1), '2024-12-31T08:15', '2025-01-01 00:00'],
  [(date: Date) => dates.startOfMonth(date, -1), '2024-01-31T08:15', '2023-12-01 00:00'],
])('%o of %s', (bound, day, expected) => {
  expect(dates.formatDate(bound(at(day)), 'yyyy-MM-dd HH:mm')).toBe(expected);
});

test('the same day, whatever the hour', () => {
  expect(dates.isSameDate(at('2024-03-01T00:00'), at('2024-03-01T23:59'))).toBe(true);
  expect(dates.isSameDate(at('2024-03-01T23:59'), at('2024-03-02T00:00'))).toBe(false);
  expect(dates.isSameDate(at('2024-03-01T00:00'), at('2025-03-01T00:00'))).toBe(false);
  expect(dates.isSameDate(undefined, undefined)).toBe(false);
});

test.each([
  ['2024-03-04T00:00', 'Thứ 2', 'T2', 'Thứ 2, ngày 04/03', 'Thứ 2, ngày 04/03/2024'],
  ['2024-03-09T23:59', 'Thứ 7', 'T7', 'Thứ 7, ngày 09/03', 'Thứ 7, ngày 09/03/2024'],
  ['2024-03-10T12:00', 'Chủ nhật', 'CN', 'Chủ nhật, ngày 10/03', 'Chủ nhật, ngày 10/03/2024'],
])('labels of %s', (text, weekday, short, withDay, withDate) => {
  const day = at(text);
  expect(dates.weekdayLabel(day)).toBe(weekday);
  expect(dates.shortWeekdayLabel(day)).toBe(short);
  expect(dates.weekdayDayLabel(day)).toBe(withDay);
  expect(dates.weekdayDateLabel(day)).toBe(withDate);
});

// Berlin's clocks change on 2024-03-31 and 2024-10-27; in São Paulo 2018-11-04 began at 01:00.
describe.each(['Europe/Berlin', 'America/Sao_Paulo'])('calendar days in %s', (zone) => {
  const home = process.env.TZ;

  // The body of describe runs while tests are collected, so a zone set there would not wait for
  // its own tests.
  beforeAll(() => {
    process.env.TZ = zone;
  });
  afterAll(() => {
    process.env.TZ = home;
  });

  test('the zone is in force', () => {
    expect(Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(zone);
  });

  test.each([
    ['2024-03-29', '2024-04-02', 4],
    ['2024-10-25', '2024-10-29', 4],
    ['2018-11-02', '2018-11-06', 4],
    ['2024-03-05', '2024-03-05', 0],
  ])('%s to %s', (first, last, count) => {
    const from = dates.readServerTime(first) as Date;
    // The late hour makes counting by elapsed time fail: in Berlin, 25 October 00:00 to 29 October
    // 23:30 lasts 120.5 hours, more than five days of 24, yet the dates are four apart.
    const to = dates.readServerTime(`${last}T23:30:00`) as Date;
    const days = dates.eachDay(from, to).map((day) => dates.formatDate(day, 'yyyy-MM-dd'));

    expect(dates.daysBetween(from, to)).toBe(count);
    // Both ends are listed, hence one more than the distance. A day listed twice would count once
    // in the set.
    expect(new Set(days).size).toBe(count + 1);
    expect([days[0], days.at(-1)]).toEqual([first, last]);
    expect(dates.coversDay(from, dates.dateOnly(to), to)).toBe(true);
    expect(dates.coversDay(from, to, dates.addDays(to, 1))).toBe(false);
    expect(dates.coversDay(to, to, dates.addDays(to, -1))).toBe(false);
  });
});
