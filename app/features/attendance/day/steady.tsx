import { type ReactNode, useLayoutEffect, useRef } from 'react';
import styles from './day-list.module.css';

/** How long a thumb that is on its way can't be held back any more. */
const REACTION = 300;

interface SteadyProps {
  /** The keys of all rows; more of them at the end move nothing. */
  order: string;
  children: ReactNode;
}

/** Keeps a tap that was aimed at one child from hitting the one that has just moved there. */
export function Steady({ order, children }: SteadyProps) {
  const place = useRef<HTMLDivElement>(null);
  const before = useRef(order);

  useLayoutEffect(() => {
    const moved = !order.startsWith(before.current);
    before.current = order;
    if (!moved) return;
    const show = (on: boolean) => place.current?.toggleAttribute('data-moved', on);
    show(true);
    const timer = setTimeout(() => show(false), REACTION);
    return () => {
      clearTimeout(timer);
      show(false);
    };
  }, [order]);

  return (
    <div ref={place} className={styles.steady}>
      {children}
    </div>
  );
}
