import { type RefObject, useEffect, useRef } from 'react';

interface NearEndProps {
  scroller: RefObject<HTMLElement | null>;
  onReach: () => void;
}

/** Stands after the last row, and tells when that comes near. */
export function NearEnd({ scroller, onReach }: NearEndProps) {
  const end = useRef<HTMLDivElement>(null);
  const reach = useRef(onReach);
  reach.current = onReach;

  useEffect(() => {
    if (!end.current) return;
    const observer = new IntersectionObserver(
      // A busy phone tells several changes at once: only the last one holds.
      (changes) => changes.at(-1)?.isIntersecting && reach.current(),
      { root: scroller.current, rootMargin: '400px' },
    );
    observer.observe(end.current);
    return () => observer.disconnect();
  }, [scroller]);

  return <div ref={end} />;
}
