import type { ReactNode } from 'react';
import styles from './card.module.css';

interface CardProps {
  onClick?: () => void;
  className?: string;
  children: ReactNode;
}

export function Card({ onClick, className = '', children }: CardProps) {
  const look = `${styles.card} ${className}`;
  if (!onClick) return <div className={look}>{children}</div>;
  return (
    <button type="button" className={look} onClick={onClick}>
      {children}
    </button>
  );
}
