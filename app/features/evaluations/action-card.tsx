/*
 * Lays out an icon, an optional title and a text above the control that the caller passes as
 * children. It keeps no state; starting the action is left to that control.
 */
import type { ReactNode } from 'react';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './action-card.module.css';

interface ActionCardProps {
  icon: IconName;
  title?: string;
  text: string;
  /** What starts it. */
  children: ReactNode;
}

/** Something that is done to many at once. */
export function ActionCard({ icon, title, text, children }: ActionCardProps) {
  return (
    <div className={styles.card}>
      <div className={styles.about}>
        <Icon name={icon} />
        <p>
          {title && <strong>{title}</strong>}
          <small>{text}</small>
        </p>
      </div>
      {children}
    </div>
  );
}
