import type { ReactNode } from 'react';
import styles from './card.module.css';

interface CardProps {
  onClick?: () => void;
  /** A tap ticks it, or takes the tick away. */
  ticked?: boolean | undefined;
  className?: string;
  children: ReactNode;
}

export function Card({ onClick, ticked, className = '', children }: CardProps) {
  const look = `${styles.card} ${className}`;
  if (!onClick) return <div className={look}>{children}</div>;
  return (
    <button
      type="button"
      className={look}
      onClick={onClick}
      {...(ticked !== undefined && { role: 'checkbox', 'aria-checked': ticked })}
    >
      {children}
    </button>
  );
}
