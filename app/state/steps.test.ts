/*
 * Walks Steps over plain names and notes each read by name, so the tests compare order as well as
 * number: first the item now shown, then its neighbour in the direction of the move.
 */
import { expect, test } from 'vitest';
import { Steps } from './steps';

function steps(...names: string[]) {
  const reads: string[] = [];
  const made = new Steps(names, (name) => ({ name, read: () => reads.push(name) }));
  return { made, reads, current: () => made.current?.name };
}

test('goes round in both directions, and reads the next one ahead', () => {
  const { made, reads, current } = steps('An', 'Bình', 'Chi');
  made.open('Bình');
  expect([current(), made.isFirst, made.isLast]).toEqual(['Bình', false, false]);
  expect(reads.splice(0)).toEqual(['Bình', 'Chi']);
  made.next();
  expect([current(), made.isLast]).toEqual(['Chi', true]);
  expect(reads.splice(0)).toEqual(['Chi', 'An']);
  made.next();
  expect([current(), made.isFirst]).toEqual(['An', true]);
  reads.length = 0;
  made.previous();
  // From index 0 one step back gives (0 - 1 + 3) % 3 = 2, Chi, and the read ahead goes backwards
  // too: index 1, Bình.
  expect([current(), reads]).toEqual(['Chi', ['Chi', 'Bình']]);
});

test('gives each its own object, the same when it shows again', () => {
  const { made } = steps('An', 'Bình');
  made.open('An');
  const first = made.current;
  made.next();
  expect(made.current).not.toBe(first);
  made.previous();
  expect(made.current).toBe(first);
});

test('one alone has no neighbours; nothing shows of one that is not there', () => {
  const { made, reads, current } = steps('An');
  made.open('Bình');
  expect(current()).toBeUndefined();
  made.open('An');
  made.next();
  // The neighbour of a single item is the item itself, so each move reads it once, not twice.
  expect([current(), made.isFirst, made.isLast, reads]).toEqual(['An', true, true, ['An', 'An']]);
});
