/*
 * Checks that a `Loader` and a `PagedList` look the same through the functions of `source`.
 * `sources` scripts equal replies for both, and the table runs each case on one after the other.
 * The last test covers a failed next page, for the paged list alone.
 */
import { expect, test } from 'vitest';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { failedPart, readAgain, readMore, type Source, stateOf } from './source';

/** A loader and a paged list that read the same rows, or fail where there are none to read. */
function sources(replies: (string[] | undefined)[]) {
  // Each source gets its own copy of the replies, or the first would use up those of the second.
  const reader = () => {
    const left = [...replies];
    return async () => {
      const reply = left.shift();
      if (!reply) throw new Error('No connection');
      return reply;
    };
  };
  const whole = new Loader(reader());
  // With 2 to a page, one row is a short page and ends the list, while 'a' and 'b' fill it and
  // leave it 'ready'.
  const paged = new PagedList({ read: reader(), key: (row: string) => row, take: 2 });
  return { whole, paged };
}

const look = (source: Source) => [stateOf(source), failedPart(source)];

test.each<[string, (string[] | undefined)[], unknown[]]>([
  ['rows to the end', [['a']], ['end', undefined]],
  ['a first load that failed', [undefined], ['error', undefined]],
  ['a failed refresh, which keeps its rows', [['a'], undefined], ['end', 'refresh']],
  ['a second try that succeeds', [undefined, ['a']], ['end', undefined]],
])('both tell %s', async (_case, replies, expected) => {
  const { whole, paged } = sources(replies);
  for (const source of [whole, paged]) {
    // Not awaited yet, so that the loading state can be seen.
    const first = source.load('today');
    expect(look(source)).toEqual(['loading', undefined]);
    await first;
    for (const _again of replies.slice(1)) await readAgain(source);
    expect(look(source)).toEqual(expected);
  }
});

test('a next page that failed can be read again, and the rows stay', async () => {
  const { paged } = sources([['a', 'b'], undefined, ['c']]);
  await paged.load('today');
  await paged.more();
  expect([paged.rows, look(paged)]).toEqual([
    ['a', 'b'],
    ['ready', 'more'],
  ]);
  readMore(paged);
  await expect.poll(() => paged.rows).toEqual(['a', 'b', 'c']);
  expect(look(paged)).toEqual(['end', undefined]);
});
