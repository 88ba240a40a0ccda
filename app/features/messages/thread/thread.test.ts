/*
 * Checks the functions over the answer tree by drawing its flattened rows as one string, so that
 * order, depth and end marks are compared together.
 */
import { describe, expect, it } from 'vitest';
import type { MessageThreadItem } from '../records';
import { addAnswer, changeAnswer, flattenThread, rootOf } from './thread';

/**
 * Only `id` and `answers` are filled in, as the tree functions read no other field.
 */
const reply = (id: string, ...answers: MessageThreadItem[]) =>
  ({ id, answers }) as Partial<MessageThreadItem> as MessageThreadItem;

/** "A B> C>>!" : each deeper answer with its level, the last below a root marked. */
const drawn = (replies: readonly MessageThreadItem[]) =>
  flattenThread(replies)
    .map((row) => row.reply.id + '>'.repeat(row.level) + (row.lastInThread ? '!' : ''))
    .join(' ');

const thread = [reply('A', reply('B', reply('C')), reply('D')), reply('E')];

describe('a thread', () => {
  it.each([
    ['no answers', [], ''],
    ['answers to answers', thread, 'A B> C>> D>! E'],
    [
      'a last one at any depth',
      [reply('A', reply('B')), reply('C', reply('D', reply('E')))],
      'A B>! C D> E>>!',
    ],
  ])('lists %s', (_what, replies, text) => expect(drawn(replies)).toBe(text));

  it('puts an answer to any of a thread at its end', () => {
    // `rootOf` turns C into A, so the new answer comes after D at level 1 and takes over its mark.
    const under = (id?: string) => drawn(addAnswer(thread, reply('new'), rootOf(thread, id)?.id));
    expect(under('C')).toBe('A B> C>> D> new>! E');
    expect(under('E')).toBe('A B> C>> D>! E new>!');
    // Without an id no root is found, and the answer goes to level 0, which has no mark.
    expect(under()).toBe('A B> C>> D>! E new');
  });

  it('takes an answer away with all below it, and leaves the marks right', () => {
    const without = (id: string) => drawn(changeAnswer(thread, id, () => undefined));
    expect(without('B')).toBe('A D>! E');
    // With D gone, C is the last row below A, though a level deeper, and gets the mark.
    expect(without('D')).toBe('A B> C>>! E');
    expect(without('A')).toBe('E');
    expect(without('unknown')).toBe(drawn(thread));
  });
});
