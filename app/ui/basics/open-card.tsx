/*
 * Wraps content in a card whose free surface is one large button. The same label names the article
 * and that button, and taps on it go to `onOpen`.
 */
import type { ReactNode } from 'react';
import { Card } from './card';
import styles from './open-card.module.css';
import { TapArea } from './tap-area';

interface OpenCardProps {
  label: string;
  onOpen: () => void;
  children: ReactNode;
}

/** A card with buttons; a tap beside them opens it. */
export function OpenCard({ label, onOpen, children }: OpenCardProps) {
  return (
    <article aria-label={label}>
      <Card>
        <TapArea label={label} onTap={onOpen} className={styles.content}>
          {children}
        </TapArea>
      </Card>
    </article>
  );
}
