/*
 * Draws a surface around its children: a plain block, or a real button once there is something to
 * tap.
 */
import type { ReactNode } from 'react';
import styles from './card.module.css';

interface CardProps {
  onClick?: () => void;
  /** A tap ticks it; of those with `radio` only one is ticked. */
  role?: 'checkbox' | 'radio' | undefined;
  /**
   * Has an effect only together with `role` and `onClick`. The card doesn't change it on a tap;
   * the caller must.
   */
  ticked?: boolean;
  className?: string;
  children: ReactNode;
}

export function Card({ onClick, role, ticked, className = '', children }: CardProps) {
  const look = `${styles.card} ${className}`;
  if (!onClick) return <div className={look}>{children}</div>;
  return (
    <button
      type="button"
      className={look}
      onClick={onClick}
      {...(role && { role, 'aria-checked': ticked })}
    >
      {children}
    </button>
  );
}
