import { type ReactNode, type Ref, type TouchEvent, useRef, useState } from 'react';
import { Ring } from '../basics/spinner';
import styles from './pull-to-refresh.module.css';

/** How far the content must follow the finger for a refresh, and how far it goes at most. */
const TRIGGER = 50;
const REACH = 100;

interface PullToRefreshProps {
  /** Without it it only scrolls, as in a sheet, which a pull closes. */
  onRefresh: (() => Promise<void>) | undefined;
  /** It is being read again, whoever asked for it. */
  refreshing: boolean;
  children: ReactNode;
  ref?: Ref<HTMLDivElement>;
}

/** A scrolling place that is read again when it is pulled down. */
export function PullToRefresh({ onRefresh, refreshing, children, ref }: PullToRefreshProps) {
  const [pulled, setPulled] = useState(false);
  const start = useRef<number>(undefined);
  const distance = useRef(0);

  // Not drawn by React: it changes with every move of the finger.
  const shift = (place: HTMLElement, to: number) => {
    if (to === distance.current) return;
    distance.current = to;
    place.style.setProperty('--pull', `${to}px`);
    place.toggleAttribute('data-pulled', to > 0);
  };

  const onTouchStart = ({ touches }: TouchEvent<HTMLElement>) => {
    start.current = touches[0]?.clientY;
  };

  const onTouchMove = ({ currentTarget, touches }: TouchEvent<HTMLElement>) => {
    if (!onRefresh) return;
    const y = touches[0]?.clientY ?? 0;
    if (currentTarget.scrollTop > 0) start.current = undefined;
    else start.current ??= y;
    shift(currentTarget, Math.min(Math.max((y - (start.current ?? y)) / 2, 0), REACH));
  };

  const onTouchEnd = async ({ currentTarget }: TouchEvent<HTMLElement>) => {
    const far = distance.current >= TRIGGER;
    start.current = undefined;
    shift(currentTarget, 0);
    if (!onRefresh || !far || pulled) return;
    setPulled(true);
    await onRefresh();
    setPulled(false);
  };

  return (
    <div
      ref={ref}
      // After a click in it, the keyboard scrolls it.
      tabIndex={-1}
      className={styles.place}
      data-refreshing={pulled || (refreshing && 'late') || undefined}
      onTouchStart={onTouchStart}
      onTouchMove={onTouchMove}
      onTouchEnd={onTouchEnd}
      onTouchCancel={onTouchEnd}
    >
      <div className={styles.head}>
        <Ring />
      </div>
      <div className={styles.content}>{children}</div>
    </div>
  );
}
