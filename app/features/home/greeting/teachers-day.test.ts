/*
 * Checks the days of the greeting on fake timers. Each case calls twice on one app, so a count of
 * 1 also shows that the second call adds nothing.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { greetOnTeachersDay } from './teachers-day';

test.each([
  ['2026-11-18', 0],
  ['2026-11-19', 1],
  ['2026-11-20', 1],
  ['2026-11-21', 0],
  ['2026-12-20', 0],
])('on %s the staff is greeted %i times', (day, times) => {
  vi.useFakeTimers();
  const { app } = testApp();
  greetOnTeachersDay(app, new Date(`${day}T08:00`));
  greetOnTeachersDay(app, new Date(`${day}T08:00`));
  expect(app.layers.openCount).toBe(0);
  vi.advanceTimersByTime(2000);
  expect(app.layers.openCount).toBe(times);
  vi.useRealTimers();
});
