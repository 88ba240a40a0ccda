import { type Key, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { VirtualizerHandle } from 'virtua';

/**
 * What comes in at the top, such as a new message, must not push away what one has scrolled to. The
 * virtualizer sees to that where nothing else changes: it gets all other rows first, then those.
 */
export function useRowsAbove<Row>(
  list: RefObject<VirtualizerHandle | null>,
  rows: readonly Row[],
  keyOf: (row: Row) => Key,
) {
  const drawn = useRef(rows);
  const [, drawThose] = useState({});

  const placeOf = (row: Row | undefined, among: readonly Row[]) =>
    among.findIndex((one) => row !== undefined && keyOf(one) === keyOf(row));
  const isScrolled = !!list.current && list.current.findItemIndex(list.current.scrollOffset) > 0;
  const isNew = isScrolled && placeOf(rows[0], drawn.current) < 0;
  const above = isNew ? placeOf(drawn.current[0], rows) : 0;
  const shift = above > 0 && rows.length === drawn.current.length + above;
  const data = above > 0 && !shift ? rows.slice(above) : rows;

  useLayoutEffect(() => {
    drawn.current = data;
    if (data !== rows) drawThose({});
  });
  return { data, shift };
}
