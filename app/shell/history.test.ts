// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { Layers } from '#ui/layers.ts';
import { followHistory } from './history';

test('going back from a page that asks first: back again means no, yes closes it', async () => {
  const layers = new Layers();
  const shows = (pages: number) =>
    vi.waitFor(() => {
      expect(layers.openCount).toBe(pages);
      expect(history.state).toEqual({ depth: pages });
    });
  const ask = async () => (await layers.show<boolean>(() => null)) === true;
  void layers.show(() => null);
  followHistory(layers);
  void layers.show(() => null, ask);
  await shows(2);

  // The browser stands on entry 1 already while the question opens, so followHistory pushes
  // entries 2 and 3 anew, for the page and the question.
  history.back();
  await shows(3);
  // Closes the question without a value, and ask takes anything but true as a no.
  history.back();
  await shows(2);

  history.back();
  await shows(3);
  // Question and page both close without the back button, so followHistory itself goes back two
  // entries, from depth 3 to 1.
  layers.top?.close(true);
  await shows(1);
});

test('a page that the browser’s own swipe has moved away is gone at once', async () => {
  const layers = new Layers();
  void layers.show(() => null);
  void layers.show(() => null);
  followHistory(layers);
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 2 }));
  const swipe = new PopStateEvent('popstate', { state: { depth: 1 } });
  // With the flag set, the handler calls remove on the page it has closed, so that it leaves the
  // stack as well.
  window.dispatchEvent(Object.assign(swipe, { hasUAVisualTransition: true }));
  await vi.waitFor(() => expect(layers.stack).toHaveLength(1));
});
