import { type ReactNode, useLayoutEffect, useRef } from 'react';
import styles from './steady.module.css';

/** How long a thumb that is on its way can't be held back any more. */
const REACTION = 300;

interface SteadyProps {
  /** What decides where each thing stands; more at the end move nothing. */
  layout: string;
  children: ReactNode;
}

/** Keeps a tap that was aimed at one thing from hitting the one that has just moved there. */
export function Steady({ layout, children }: SteadyProps) {
  const place = useRef<HTMLDivElement>(null);
  const before = useRef(layout);

  useLayoutEffect(() => {
    const moved = !layout.startsWith(before.current);
    before.current = layout;
    if (!moved) return;
    const show = (on: boolean) => place.current?.toggleAttribute('data-moved', on);
    show(true);
    const timer = setTimeout(() => show(false), REACTION);
    return () => {
      clearTimeout(timer);
      show(false);
    };
  }, [layout]);

  return (
    <div ref={place} className={styles.steady}>
      {children}
    </div>
  );
}
