// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { pageDownloads } from './downloads';

/**
 * Plays the host's side of the message channel and keeps what it was sent, parsed, in `sent`. The
 * answer comes in a microtask, after `postMessage` has returned, so a handler set right after
 * posting still gets it.
 */
function hostThatAnswers(answer: unknown) {
  const sent: unknown[] = [];
  const downloader = {
    onmessage: null as ((event: { data: unknown }) => void) | null,
    postMessage(message: string) {
      sent.push(JSON.parse(message));
      queueMicrotask(() => downloader.onmessage?.({ data: answer }));
    },
  };
  return { downloader, sent };
}

test('the host saves the picture; without its answer it is not saved', async () => {
  const good = hostThatAnswers('/pictures/a.jpg');
  await pageDownloads(good.downloader).savePicture('https://school.example/1', 'a.jpg');
  // The nulls count: JSON would drop an undefined value, and the comparison fails when such a key
  // is missing.
  expect(good.sent).toEqual([
    {
      method: 'downloadFile',
      arguments: {
        url: 'https://school.example/1',
        fileName: 'a.jpg',
        headers: null,
        ignoreSSL: null,
        connectTimeout: null,
        useWorkManager: true,
      },
    },
  ]);

  const { downloader } = hostThatAnswers(null);
  await expect(pageDownloads(downloader).savePicture('https://x.example', 'a')).rejects.toThrow();
});

// `fetch` resolves for a 404 as well, so the failure has to come from looking at the status.
test('a picture that the service does not have is not saved', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }));
  await expect(pageDownloads(undefined).savePicture('/nothing', 'a.jpg')).rejects.toThrow();
});

test.each([
  ['may not be read is opened outside', true, { outcome: false, opened: 1 }],
  ['does not come over a lost connection is not saved', false, { outcome: 'failed', opened: 0 }],
])('a picture that %s', async (_, isConnected, expected) => {
  // The picture itself fails alike in both rows, just as a browser reports a forbidden read and a
  // lost line with the same TypeError. Only the answer from `/health` tells the two apart.
  vi.stubGlobal('fetch', async (address: string) => {
    if (isConnected && address === '/health') return new Response();
    throw new TypeError('Failed to fetch');
  });
  const open = vi.fn();
  vi.stubGlobal('open', open);
  const saving = pageDownloads(undefined).savePicture('https://photos.example/1.jpg', 'a.jpg');
  // Turns a rejection into a value, so one comparison covers both the result and whether a window
  // was opened.
  const outcome = await saving.catch(() => 'failed');
  expect({ outcome, opened: open.mock.calls.length }).toEqual(expected);
});
