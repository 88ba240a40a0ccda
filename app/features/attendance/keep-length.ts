import type { Page } from '#state/paged-list.ts';

/** Read again, a list keeps its length, and the user her place in it. */
export function keepLength({ skip, take }: Page, { length }: readonly unknown[]): Page {
  return { skip, take: skip === 0 ? Math.max(take, length) : take };
}
