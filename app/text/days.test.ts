/*
 * Checks which weekdays count as free of school, and how a day is classed and labelled against
 * holidays and weekends. Both answers are asked for the same day, so that type and label can't
 * drift apart.
 */
import { expect, test } from 'vitest';
import { readServerTime } from './dates';
import { classifyDay, dayOffLabel, type HolidayRange, weekendWeekdays } from './days';

test.each([
  ['nothing set', undefined, [7]],
  ['Monday to Friday', [1, 2, 3, 4, 5], [6, 7]],
  ['Sunday written as 0', [0, 1, 2, 3, 4, 5, 6], []],
  ['Sunday written as 7', [1, 2, 3, 4, 5, 6, 7], []],
  ['no school day at all', [], [1, 2, 3, 4, 5, 6, 7]],
])('weekdays without school: %s', (_, learningDays, expected) => {
  expect(weekendWeekdays(learningDays)).toEqual(expected);
});

/**
 * An end that is left out reads as undefined, so the range stays open there.
 */
const holiday = (name: string | undefined, start?: string, end?: string): HolidayRange => ({
  name,
  start: readServerTime(start),
  end: readServerTime(end),
});
/**
 * The first range has no end and must cover nothing, or 31 August would be a holiday, too. The
 * third ends at an earlier hour than it starts: calendar days alone count, so noon of 24 December
 * lies inside.
 */
const holidays = [
  holiday('Không có ngày cuối', '2024-01-01T00:00:00'),
  holiday('Quốc khánh', '2024-09-01T00:00:00', '2024-09-03T00:00:00'),
  holiday(undefined, '2024-12-24T15:00:00', '2024-12-24T09:00:00'),
];

test.each([
  ['2024-08-31T23:59', 'normal', undefined],
  ['2024-09-01T00:00', 'holiday', 'Quốc khánh'], // a Sunday
  ['2024-09-03T23:59', 'holiday', 'Quốc khánh'],
  ['2024-09-04T00:00', 'normal', undefined],
  ['2024-09-08T10:00', 'weekend', 'Nghỉ cuối tuần'],
  ['2024-12-24T12:00', 'holiday', undefined],
])('%s is %s', (text, type, label) => {
  const day = new Date(text);
  expect(classifyDay(day, holidays, [7])).toBe(type);
  expect(dayOffLabel(day, holidays, [7])).toBe(label);
});
