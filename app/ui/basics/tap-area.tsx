import type { ReactNode } from 'react';
import styles from './tap-area.module.css';

interface TapAreaProps {
  /** What a tap does, for those who don't see it. */
  label: string;
  onTap: () => void;
  className?: string;
  children: ReactNode;
}

/** Takes all taps but those on the links, photos and buttons in it. */
export function TapArea({ label, onTap, className = '', children }: TapAreaProps) {
  return (
    <div className={`${styles.area} ${className}`}>
      <button type="button" className={styles.tap} aria-label={label} onClick={onTap} />
      {children}
    </div>
  );
}
