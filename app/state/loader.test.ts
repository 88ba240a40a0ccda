/*
 * Checks `Loader` against a service whose replies are held back until the test releases them. Each
 * read adds an entry to `asked`, and the test answers or fails it by its index, so late, crossed
 * and lost replies can be played in an exact order. The sign of waiting is checked with fake
 * timers.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Loader } from './loader';

/** A service whose replies the test gives when it wants, in any order. */
function heldReplies() {
  const asked: {
    subject: string;
    signal: AbortSignal;
    reply: (value: string) => void;
    fail: (error: Error) => void;
  }[] = [];
  const read = (subject: string, signal: AbortSignal) =>
    new Promise<string>((reply, fail) => asked.push({ subject, signal, reply, fail }));
  return { asked, loader: new Loader(read) };
}

describe('Loader', () => {
  let { asked, loader } = heldReplies();
  beforeEach(() => {
    // Each test gets a new loader and an empty `asked`, so the indices in it count that test's own
    // reads from 0.
    ({ asked, loader } = heldReplies());
  });

  test('a late reply for another subject is dropped, whatever the order', async () => {
    const first = loader.load('class A');
    const second = loader.load('class B');
    expect(asked[0]?.signal.aborted).toBe(true);
    asked[1]?.reply('children of B');
    await second;
    asked[0]?.reply('children of A');
    await first;
    expect(loader.value).toBe('children of B');
    expect(loader.loading).toBe(false);
  });

  test('another subject clears the value before its reply is there; the same one keeps it', async () => {
    const first = loader.load('class A');
    asked[0]?.reply('children of A');
    await first;
    // Taken off the loader on purpose: it works without `this` only because the loader binds its
    // methods.
    const { refresh } = loader;
    void refresh();
    expect(loader.value).toBe('children of A');
    void loader.load('class B');
    expect(loader.value).toBeUndefined();
  });

  test('a slow and then failed refresh keeps the value in sight, and can be tried again', async () => {
    const first = loader.load('class A');
    asked[0]?.reply('children of A');
    await first;
    vi.useFakeTimers();
    const refresh = loader.refresh();
    // Ten times the 500 ms after which a first load shows its sign: with a value in sight, a
    // refresh shows none.
    await vi.advanceTimersByTimeAsync(5000);
    expect(loader.indicator.visible).toBe(false);
    vi.useRealTimers();
    asked[1]?.fail(new Error('no connection'));
    await refresh;
    expect([loader.failed, loader.value]).toEqual(['refreshing', 'children of A']);
    const again = loader.refresh();
    expect(loader.failed).toBeUndefined();
    asked[2]?.reply('children of A, again');
    await again;
    expect(loader.value).toBe('children of A, again');
  });

  test('a write during a refresh is not undone by the older reply', async () => {
    const first = loader.load('class A');
    asked[0]?.reply('An absent');
    await first;
    void loader.refresh();
    // The refresh under way is `asked[1]`; this starts it again as `asked[2]`, so the reply to
    // `asked[1]` no longer counts.
    loader.change(() => 'An arrived');
    asked[1]?.reply('An absent');
    await Promise.resolve();
    expect(loader.value).toBe('An arrived');
    asked[2]?.reply('An arrived, says the service');
    await vi.waitFor(() => expect(loader.value).toBe('An arrived, says the service'));
  });

  test('a save gets what the service holds now, be it from a newer load, or nothing', async () => {
    // Nothing was loaded yet, so there is no subject to read again.
    await expect(loader.latest()).rejects.toThrow();
    const first = loader.load('An');
    asked[0]?.reply('95 cm');
    await first;
    const latest = loader.latest();
    // Takes the place of the read that `latest` began as `asked[1]`; `latest` goes on waiting and
    // gives the 97 cm of `asked[2]`.
    const newer = loader.refresh();
    asked[1]?.reply('96 cm');
    asked[2]?.reply('97 cm');
    await newer;
    expect(await latest).toBe('97 cm');

    const unread = loader.latest();
    // The 97 cm are still in `value`, but a save must not build on them after a failed read.
    asked[3]?.fail(new Error('no connection'));
    await expect(unread).rejects.toThrow();
    const ofOther = loader.latest();
    void loader.load('Bình');
    asked[4]?.fail(new Error('cancelled'));
    // This reply succeeds, so only the change of subject from An to Bình can make `ofOther` fail.
    asked[5]?.reply('101 cm');
    await expect(ofOther).rejects.toThrow();
  });

  test('clear drops the last failure and the reply under way', async () => {
    const failing = loader.load('class A');
    // `pop` also takes the entry away, so the next load is `asked[0]` again.
    asked.pop()?.fail(new Error('no connection'));
    await failing;
    loader.clear();
    // Without a value and a failure the state is 'loading', even though no load is under way.
    expect([loader.failed, loader.state]).toEqual([undefined, 'loading']);
    const load = loader.load('class A');
    loader.clear();
    asked[0]?.reply('children of A');
    await load;
    expect([loader.value, loader.loading]).toEqual([undefined, false]);
  });

  test('quick loads show no sign; a shown one stays long enough to be seen', async () => {
    vi.useFakeTimers();
    const load = loader.load('class A');
    await vi.advanceTimersByTimeAsync(499);
    expect(loader.indicator.visible).toBe(false);
    await vi.advanceTimersByTimeAsync(2);
    expect(loader.indicator.visible).toBe(true);
    asked[0]?.reply('children of A');
    await load;
    // The sign came at 500 ms and has to stay until 1000. The load ended at 501, so this is 991,
    // and the 20 ms after it lead to 1011.
    await vi.advanceTimersByTimeAsync(490);
    expect(loader.indicator.visible).toBe(true);
    await vi.advanceTimersByTimeAsync(20);
    expect(loader.indicator.visible).toBe(false);
    vi.useRealTimers();
  });
});
