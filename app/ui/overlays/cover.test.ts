/*
 * Checks that a cover stays visible until each user has ended it, however often one repeats that.
 */
import { expect, it } from 'vitest';
import { Cover } from './cover';

it('stays until the last of its users is done, each counted once', () => {
  const cover = new Cover();
  const endFirst = cover.show();
  const endSecond = cover.show();
  endFirst();
  endFirst();
  expect(cover.visible).toBe(true);
  endSecond();
  expect(cover.visible).toBe(false);
});
