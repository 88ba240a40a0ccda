import type { ReactNode } from 'react';
import { Card } from '#ui/basics/card.tsx';
import { TapArea } from '#ui/basics/tap-area.tsx';
import styles from './open-card.module.css';

interface OpenCardProps {
  label: string;
  onOpen: () => void;
  children: ReactNode;
}

/** A request on a card with buttons; a tap beside them opens it. */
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
