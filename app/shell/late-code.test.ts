import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { fetchAhead } from './late-code';
import { defineScreen } from './screen';

test('pages are fetched one after the other, and only while nothing lies over the home', async () => {
  vi.useFakeTimers();
  const { app } = testApp();
  const fetched: string[] = [];
  const leadsTo = ['a', 'b', 'c'].map((name) => async () => {
    await new Promise((done) => setTimeout(done, 100));
    if (!fetched.includes(name)) fetched.push(name);
  });
  const home = defineScreen(
    () => ({ leadsTo }),
    () => null,
  );
  void app.navigator.openScreen('home', async () => home);
  fetchAhead(app);
  await vi.advanceTimersByTimeAsync(2150);
  expect(fetched).toEqual(['a']);
  void app.navigator.openScreen('page', async () => home);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(fetched).toEqual(['a', 'b']);
  app.layers.top?.close();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(fetched).toEqual(['a', 'b', 'c']);
  vi.useRealTimers();
});
