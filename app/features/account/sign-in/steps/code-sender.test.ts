/*
 * Checks the timing of `CodeSender` on fake timers, with a send function that records each code
 * and takes a second to answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CodeSender } from './code-sender';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A row of four digits whose codes are answered after a second; only 1234 is right. */
function row() {
  const sent: string[] = [];
  let shown = '';
  const sender = new CodeSender(async (code) => {
    sent.push(code);
    await new Promise((answered) => setTimeout(answered, 1000));
    return code === '1234';
  });
  const type = (...codes: string[]) => {
    for (const code of codes) {
      sender.change(shown, code, 4);
      shown = code;
    }
  };
  return { sent, type };
}

test('a full row goes out at once; typed over, only what it holds in the end', async () => {
  const { sent, type } = row();
  type('1', '11', '111', '1111');
  expect(sent).toEqual(['1111']);
  await vi.advanceTimersByTimeAsync(1000);
  // Each of these restarts the pause of 700 ms, so only 1234 is left to go out.
  type('1211', '1231', '1234');
  expect(sent).toEqual(['1111']);
  await vi.runAllTimersAsync();
  expect(sent).toEqual(['1111', '1234']);
});

test('what is corrected meanwhile follows the code on its way, but not a right one', async () => {
  const { sent, type } = row();
  type('1111', '1211', '1221');
  await vi.advanceTimersByTimeAsync(900);
  // At 900 ms 1221 is waiting behind 1111. Shortening the row drops it, and filling it again
  // queues 1234, which goes out at 1000 ms.
  type('122', '1234');
  expect(sent).toEqual(['1111']);
  await vi.advanceTimersByTimeAsync(500);
  expect(sent).toEqual(['1111', '1234']);
  // Its pause would end at 2100 ms, but the yes to 1234 comes at 2000 ms and cancels it.
  type('1235');
  await vi.runAllTimersAsync();
  expect(sent).toEqual(['1111', '1234']);
});
