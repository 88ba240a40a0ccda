import { compareShallow as hasSameItems } from 'mobx';
import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { VirtualizerHandle } from 'virtua';

interface KeptPlaceOptions {
  list: RefObject<VirtualizerHandle | null>;
  scroller: RefObject<HTMLElement | null>;
  /** Tells of each row which it is and where it stands. */
  places: readonly string[];
  /** The head that stays at the top, over the rows. */
  head: RefObject<HTMLElement | null>;
  /** Which row that head is. */
  headAt: number;
  /** The places of the rows below it, up to the next head. */
  group: readonly string[];
  /** What the user has asked for. */
  about: unknown;
}

/**
 * What one has scrolled to stays where it is on the screen, whatever comes, goes or moves above it.
 * What has itself gone elsewhere isn't followed: the next row that has kept its place counts. What
 * the user asks for herself begins at the top.
 */
export function useKeptPlace({
  list,
  scroller,
  places,
  head,
  headAt,
  group,
  about,
}: KeptPlaceOptions) {
  const drawn = useRef({ places, about });
  const kept = useRef<{ index: number; top: number }>(undefined);
  const topOf = (index: number) =>
    (list.current?.getItemOffset(index) ?? 0) - (scroller.current?.scrollTop ?? 0);

  const find = () => {
    const { places: before, about: askedBefore } = drawn.current;
    const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {};
    // Who hasn't scrolled sees what comes.
    if (!list.current || scrollTop <= 0) return undefined;
    if (about !== askedBefore) return { index: 0, top: 0 };
    if (hasSameItems(places, before)) return undefined;
    const indexes = new Map(places.map((place, index) => [place, index]));
    const first = list.current.findItemIndex(scrollTop);
    // She has folded that group, or unfolded it.
    const isTurned = headAt >= 0 && !group.some((place) => before.includes(place));
    if (isTurned && !indexes.has(before[first] ?? '')) return { index: headAt, top: 0 };
    const covered = head.current?.offsetHeight ?? 0;
    // What lies under the head can't be seen, unless it is the head itself.
    const isHead = before[first] === places[headAt];
    const inSight = isHead ? first : list.current.findItemIndex(scrollTop + covered);
    const old = before.findIndex((place, index) => index >= inSight && indexes.has(place));
    const index = indexes.get(before[old] ?? '');
    if (index === undefined) return undefined;
    const top = topOf(old);
    return { index, top: top < clientHeight ? top : covered };
  };
  // The list forgets where they stood once it draws the next ones.
  const found = find();

  const hold = () => {
    if (!kept.current || !scroller.current) return;
    scroller.current.scrollTop += topOf(kept.current.index) - kept.current.top;
    // So that the right rows are drawn in the same frame.
    scroller.current.dispatchEvent(new Event('scroll'));
  };

  useLayoutEffect(() => {
    drawn.current = { places, about };
    if (!found) return;
    kept.current = found;
    hold();
  });

  return {
    /** Rows above have been measured anew. */
    onResize: hold,
    onScroll: () => {
      if (kept.current) kept.current.top = topOf(kept.current.index);
    },
    onScrollEnd: () => {
      kept.current = undefined;
    },
  };
}
