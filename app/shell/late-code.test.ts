// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { fetchAgain, fetchAhead } from './late-code';
import { defineScreen, type LoadScreen } from './screen';

test('pages are fetched one after the other, and only while nothing lies over the home', async () => {
  vi.useFakeTimers();
  const { app } = testApp();
  const fetched: string[] = [];
  const leadsTo: LoadScreen[] = ['a', 'b', 'c'].map((name) => async () => {
    await new Promise((done) => setTimeout(done, 100));
    // After a break the list is walked from its start again, so a name must not count twice.
    if (!fetched.includes(name)) fetched.push(name);
    return home;
  });
  const home = defineScreen(
    () => ({ leadsTo }),
    () => null,
  );
  void app.navigator.openScreen('home', async () => home);
  fetchAhead(app);
  // The quiet time ends at 2000 ms and a is there at 2100; at 2150 b is still under way.
  await vi.advanceTimersByTimeAsync(2150);
  expect(fetched).toEqual(['a']);
  // The new page doesn't stop b, but the check before c now finds two open layers and skips it.
  void app.navigator.openScreen('page', async () => home);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(fetched).toEqual(['a', 'b']);
  app.layers.top?.close();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(fetched).toEqual(['a', 'b', 'c']);
  vi.useRealTimers();
});

test('a file that did not come ahead is fetched as soon as the line is back', async () => {
  vi.useFakeTimers();
  const line = vi
    .spyOn(window, 'fetch')
    .mockRejectedValueOnce(new TypeError('No line'))
    .mockResolvedValueOnce(new Response(null, { status: 502 }))
    .mockResolvedValue(new Response());
  fetchAgain();
  const link = Object.assign(document.createElement('link'), { rel: 'modulepreload' });
  document.head.append(link);
  link.dispatchEvent(new Event('error'));
  // No answer and a 502 both count as missing, with a second's wait after each. The third fetch
  // succeeds at about 2 s; the rest of the time shows that the loop has ended.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(line).toHaveBeenCalledTimes(3);
  vi.useRealTimers();
});
