import { type Key, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import styles from './swipe-pages.module.css';

export interface SwipePage<Value> {
  value: Value;
  /** It is first drawn when it comes into sight, and stays then. */
  content: ReactNode;
}

interface SwipePagesProps<Value> {
  pages: readonly SwipePage<Value>[];
  value: Value;
  /** Another page was swiped into sight. */
  onChange: (value: Value) => void;
}

/** Pages side by side, of which one fills the place. What chooses among them stands elsewhere. */
export function SwipePages<Value extends Key>({ pages, value, onChange }: SwipePagesProps<Value>) {
  const place = useRef<HTMLDivElement>(null);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** On its way to the chosen page by itself. A slow phone may rest before it has really begun. */
  const isTravelling = useRef(false);
  const [seen, setSeen] = useState<readonly (Value | undefined)[]>([value]);
  const index = Math.max(
    pages.findIndex((page) => page.value === value),
    0,
  );
  const latest = useRef({ index, pages, onChange });
  latest.current = { index, pages, onChange };

  const show = (behavior: ScrollBehavior) => {
    clearTimeout(resting.current);
    const { clientWidth = 0, scrollLeft = 0 } = place.current ?? {};
    const left = latest.current.index * clientWidth;
    isTravelling.current = Math.abs(left - scrollLeft) > 1;
    place.current?.scrollTo({ left, behavior });
  };

  // The browser forgets the place of what was out of sight, as below another page.
  useLayoutEffect(() => {
    if (!place.current) return;
    const observer = new ResizeObserver(() => show('instant'));
    observer.observe(place.current);
    return () => {
      observer.disconnect();
      clearTimeout(resting.current);
    };
  }, []);

  const shown = useRef(index);
  useEffect(() => {
    const isNext = Math.abs(index - shown.current) === 1;
    shown.current = index;
    show(isNext ? 'auto' : 'instant');
  }, [index]);

  const follow = () => {
    const { scrollLeft = 0, clientWidth = 0 } = place.current ?? {};
    if (!clientWidth) return;
    const position = scrollLeft / clientWidth;
    const nearest = Math.round(position);
    const inSight = [Math.floor(position + 0.01), Math.ceil(position - 0.01)];
    const fresh = inSight.map((at) => pages[at]?.value).filter((one) => !seen.includes(one));
    if (fresh.length > 0) setSeen([...seen, ...fresh]);

    clearTimeout(resting.current);
    resting.current = setTimeout(() => {
      const page = latest.current.pages[nearest];
      // Between two pages a finger still holds it.
      if (!page || Math.abs(position - nearest) > 0.02) return;
      if (nearest === latest.current.index) {
        isTravelling.current = false;
        return;
      }
      if (isTravelling.current) return;
      shown.current = nearest;
      latest.current.onChange(page.value);
    }, 100);
  };

  return (
    <div
      ref={place}
      className={styles.pages}
      onScroll={follow}
      onTouchStart={() => {
        isTravelling.current = false;
      }}
    >
      {pages.map((page) => (
        <div key={page.value} className={styles.page} inert={page.value !== value}>
          {(page.value === value || seen.includes(page.value)) && page.content}
        </div>
      ))}
    </div>
  );
}
