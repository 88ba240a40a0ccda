import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type ToastKind, Toasts } from './toasts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('drops a toast while an error shows', () => {
  const toasts = new Toasts();
  toasts.show('error', 'first');
  vi.advanceTimersByTime(2900);
  toasts.show('success', 'second');
  expect(toasts.toast?.text).toBe('first');
});

it.each<[string, ToastKind, ToastKind, number]>([
  ['an error takes the place of an error', 'error', 'error', 2500],
  ['that the next child is marked, that of the one before', 'success', 'success', 1000],
  ['the next one comes while an error fades out', 'error', 'info', 3100],
])('%s, and stays its whole time', (_, first, kind, after) => {
  const toasts = new Toasts();
  toasts.show(first, 'first');
  vi.advanceTimersByTime(after);
  toasts.show(kind, 'second');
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
