/*
 * Lays a button over a scrolling list and marks it narrow while the user moves down. Scroll events
 * inside the wrapper reach `follow`, which compares the new position with the last one it kept and
 * sets the state that the button's styles read.
 */
import { type ReactNode, type UIEvent, useRef, useState } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './floating-button.module.css';

interface WithFloatingButtonProps {
  icon: IconName;
  label: string;
  onClick: () => void;
  /** The list that scrolls below the button. */
  children: ReactNode;
}

const ENOUGH = 15;

/** A list with a button over it that hides its label while the user reads on downwards. */
export function WithFloatingButton({ icon, label, onClick, children }: WithFloatingButtonProps) {
  const [narrow, setNarrow] = useState(false);
  const lastTop = useRef(0);

  // Scroll events don't bubble, so the wrapper listens in the capture phase and hears any scroller
  // within the list.
  const follow = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as HTMLElement;
    const scrollsSideways = scrollHeight <= clientHeight;
    // The kept position stays put on small moves, so slow scrolling adds up: from 0, a stop at 10
    // changes nothing, 16 narrows the button.
    if (scrollsSideways || Math.abs(scrollTop - lastTop.current) <= ENOUGH) return;
    setNarrow(scrollTop > lastTop.current);
    lastTop.current = scrollTop;
  };

  return (
    <div className={styles.place} onScrollCapture={follow}>
      {children}
      <button
        type="button"
        className={styles.button}
        data-narrow={narrow || undefined}
        onClick={onClick}
      >
        <Icon name={icon} />
        <span className={styles.label}>
          <span>{label}</span>
        </span>
      </button>
    </div>
  );
}
