import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { VirtualizerHandle } from 'virtua';

/** Who has scrolled to the last row sees the next one come, as in a chat. */
export function useScrolledEnd(
  list: RefObject<VirtualizerHandle | null>,
  scroller: RefObject<HTMLElement | null>,
  length: number,
  follows = false,
) {
  const followed = useRef(false);

  // Before the next rows are drawn. The list itself learns late that a keyboard has come or gone.
  const isAtEnd = () => {
    const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {};
    const { scrollSize = 0 } = list.current ?? {};
    return scrollTop + clientHeight >= scrollSize - 1;
  };
  const wasAtEnd = followed.current && isAtEnd();

  useLayoutEffect(() => {
    followed.current = follows;
    if (wasAtEnd) list.current?.scrollToIndex(length - 1, { align: 'end' });
  }, [length, follows]);
}
