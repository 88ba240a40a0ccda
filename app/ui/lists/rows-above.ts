import { type Key, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { VirtualizerHandle } from 'virtua';

/**
 * What comes in above, such as a new message, or a child from further down whose mother has written,
 * must not push away what one has scrolled to. The virtualizer sees to that where nothing else
 * changes: it gets all other rows first, then those.
 */
export function useRowsAbove<Row>(
  list: RefObject<VirtualizerHandle | null>,
  rows: readonly Row[],
  keyOf: (row: Row) => Key,
) {
  const drawn = useRef(rows);
  const [, drawThose] = useState({});

  const first = list.current?.findItemIndex(list.current.scrollOffset) ?? 0;
  const keys = drawn.current.slice(0, first + 1).map(keyOf);
  const known = new Set(keys);
  // Who hasn't scrolled wants to see them.
  const end = first > 0 ? rows.findIndex((row) => keyOf(row) === keys[first]) : 0;
  const hasCome = (row: Row, index: number) => index < end && !known.has(keyOf(row));
  const above = rows.filter(hasCome).length;
  const shift = above > 0 && rows.length === drawn.current.length + above;
  const data = above > 0 && !shift ? rows.filter((row, index) => !hasCome(row, index)) : rows;

  useLayoutEffect(() => {
    drawn.current = data;
    if (data === rows) return;
    // It measures the others at the end of the next frame, and keeps the place only by their height.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => drawThose({}));
    });
    return () => cancelAnimationFrame(frame);
  });
  return { data, shift };
}
