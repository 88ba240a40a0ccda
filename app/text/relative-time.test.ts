/*
 * Checks the wording of a time gone by on either side of each limit, against a clock that stands
 * still.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { relativeTimeText } from './relative-time';

// The limits lie a second apart, so a running clock could tip a case over.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-03-05T12:00:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

// The first time lies an hour ahead and still reads as just now.
test.each([
  ['2024-03-05T13:00:00', 'Vài giây trước'],
  ['2024-03-05T11:59:01', 'Vài giây trước'],
  ['2024-03-05T11:59:00', '1 phút'],
  ['2024-03-05T11:00:01', '59 phút'],
  ['2024-03-04T12:00:01', '23 giờ'],
  ['2024-03-02T12:00:01', '2 ngày'],
  ['2024-03-02T12:00:00', '02/03/2024'],
])('%s reads %s', (text, expected) => {
  expect(relativeTimeText(new Date(text))).toBe(expected);
});
