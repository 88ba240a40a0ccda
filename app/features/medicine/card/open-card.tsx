import type { ReactNode } from 'react';
import { Card } from '#ui/basics/card.tsx';
import styles from './open-card.module.css';

interface OpenCardProps {
  /** What a tap beside its buttons opens, for those who don't see it. */
  label: string;
  onOpen: () => void;
  children: ReactNode;
}

/** A card with buttons on it that opens when one taps anywhere else. */
export function OpenCard({ label, onOpen, children }: OpenCardProps) {
  return (
    <article className={styles.place} aria-label={label}>
      <Card>
        <button type="button" className={styles.open} aria-label={label} onClick={onOpen} />
        <div className={styles.content}>{children}</div>
      </Card>
    </article>
  );
}
