import { type Key, type MouseEvent, useLayoutEffect, useRef } from 'react';
import type { Source } from '#state/reading.ts';

/** How long a thumb may still be on its way to what stood there before. */
const REACTION = 400;

/**
 * Drops a tap when a reply has just put other rows in the place of those that were aimed at. For the
 * capturing `click` of the list.
 */
export function useMovedRows(state: Source['state'], keys: readonly Key[]) {
  const before = useRef({ state, keys });
  const movedAt = useRef(0);

  useLayoutEffect(() => {
    const old = before.current;
    before.current = { state, keys };
    const isReply = old.state === 'refreshing' && state !== 'refreshing';
    const isMoved = keys.some((key, index) => index < old.keys.length && key !== old.keys[index]);
    if (isReply && isMoved) movedAt.current = Date.now();
  });

  return (event: MouseEvent) => {
    if (Date.now() - movedAt.current < REACTION) event.stopPropagation();
  };
}
