/*
 * Runs `Toasts` on a fake clock to check which message gives way to another, and when.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type ToastKind, Toasts } from './toasts';

// The fake clock moves `Date.now()` too, which `show` compares with the time the fade begins.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('drops a toast while another shows', () => {
  const toasts = new Toasts();
  toasts.show('error', 'first');
  vi.advanceTimersByTime(2900);
  toasts.show('success', 'second');
  expect(toasts.toast?.text).toBe('first');
});

// At 2500 ms the first still shows, so only an error may replace it. At 3100 ms it has been fading
// since 3000, so an info may.
it.each<[string, ToastKind, number]>([
  ['an error takes the place of the one that shows', 'error', 2500],
  ['the next one comes while the first fades out', 'info', 3100],
])('%s, and stays its whole time', (_, kind, after) => {
  const toasts = new Toasts();
  toasts.show('success', 'first');
  vi.advanceTimersByTime(after);
  toasts.show(kind, 'second');
  // The first toast's timer was due at 3350 ms; had `show` not cleared it, it would close the
  // second one too early.
  vi.advanceTimersByTime(2900);
  expect(toasts.toast?.text).toBe('second');
  vi.advanceTimersByTime(500);
  expect(toasts.toast).toBeUndefined();
});

it('shows the next one after a tap has closed the first', () => {
  const toasts = new Toasts();
  toasts.show('info', 'first');
  toasts.close();
  toasts.show('info', 'second');
  vi.advanceTimersByTime(2900);
  expect(toasts.toast?.text).toBe('second');
});
