/*
 * Checks Task with spies in place of the app's signs: which calls start a write, when the screen
 * is covered and what is left after a failure.
 */
import { expect, test, vi } from 'vitest';
import { Task } from './task';

function newTask() {
  const uncover = vi.fn();
  const signs = { cover: vi.fn(() => uncover), failed: vi.fn() };
  return { task: new Task(signs), signs, uncover };
}

test('a second tap on the same thing writes nothing; another thing is written beside it', async () => {
  const { task, signs } = newTask();
  let finish = () => {};
  const write = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  const first = task.run(write, { key: 'An' });
  await task.run(write, { key: 'An' });
  void task.run(write, { key: 'Bình' });
  // Three runs but two writes: the second for An returns before it calls its work, as that key is
  // still held.
  expect(write).toHaveBeenCalledTimes(2);
  // A mark in a row must not keep her from the next one.
  expect(signs.cover).not.toHaveBeenCalled();
  expect([task.isRunning('An'), task.isRunning('Chi')]).toEqual([true, false]);
  finish();
  void first;
});

test('a failure tells the user and frees the thing', async () => {
  const { task, signs, uncover } = newTask();
  const error = new Error('refused');
  const result = await task.run(() => Promise.reject(error), { failure: 'Không lưu được' });
  expect(result).toBeUndefined();
  expect(signs.failed).toHaveBeenCalledWith(error, 'Không lưu được', '');
  expect(uncover).toHaveBeenCalledOnce();
  // Both runs leave out the key and so share the empty one; had the failure kept it, this would
  // give undefined.
  expect(await task.run(async () => 'saved')).toBe('saved');
});
