import { afterEach, expect, test, vi } from 'vitest';
import { browserStorage } from './storage';

afterEach(() => void vi.unstubAllGlobals());

type Request = (name: string, work: () => unknown) => Promise<unknown>;

test.each<[string, Request | undefined, Error | undefined]>([
  ['under the lock', async (_, work) => work(), undefined],
  ['where the browser refuses the lock', () => Promise.reject(new Error('No storage')), undefined],
  ['without locks', undefined, undefined],
  ['when it fails', async (_, work) => work(), new Error('No answer')],
])('work is done once %s', async (_, request, failure) => {
  vi.stubGlobal('navigator', { locks: request && { request } });
  const work = vi.fn(async () => {
    if (failure) throw failure;
  });
  const [end] = await Promise.allSettled([browserStorage().alone('renewal', work)]);
  expect([work.mock.calls.length, end.status === 'rejected' && end.reason]).toEqual([
    1,
    failure ?? false,
  ]);
});
