/*
 * Draws a card with a heading, an optional icon beside it and the given content below.
 */
import type { ReactNode } from 'react';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './titled-card.module.css';

interface TitledCardProps {
  title: string;
  /**
   * When left out, the header holds the title alone.
   */
  icon?: IconName;
  children: ReactNode;
}

export function TitledCard({ title, icon, children }: TitledCardProps) {
  return (
    <Card className={styles.card}>
      <header className={styles.head}>
        <h2>{title}</h2>
        {icon && <Icon name={icon} size={32} />}
      </header>
      {children}
    </Card>
  );
}
