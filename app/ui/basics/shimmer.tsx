import type { ReactNode } from 'react';
import styles from './shimmer.module.css';

/** A band of light moves over all the placeholders in it. */
export function Shimmer({ children }: { children: ReactNode }) {
  return (
    <div className={styles.area} aria-hidden>
      {children}
    </div>
  );
}

interface PlaceholderProps {
  /** Sizes as in CSS. */
  width?: string;
  height?: string;
  round?: boolean;
}

/** A grey block where something will stand. */
export function Placeholder({ width = '100%', height = '1rem', round }: PlaceholderProps) {
  return <div className={styles.block} data-round={round || undefined} style={{ width, height }} />;
}
