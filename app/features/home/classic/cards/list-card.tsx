/*
 * Frames a titled list, with room for a picture before the rows and a control after them.
 */
import type { ReactNode } from 'react';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './list-card.module.css';

interface ListCardProps {
  /**
   * Expected in the reader's language already, since it is drawn as it stands.
   */
  title: string;
  /** The rows. */
  children: ReactNode;
  icon?: IconName;
  /**
   * Stands outside the list element, so unlike the rows it need not be a list item.
   */
  action?: ReactNode;
}

export function ListCard({ title, children, icon, action }: ListCardProps) {
  return (
    <section className={styles.card}>
      <h2 className={styles.title}>{title}</h2>
      <div className={styles.content}>
        {icon && <Icon name={icon} size={32} className={styles.icon} />}
        <ul className={styles.rows}>{children}</ul>
        {action}
      </div>
    </section>
  );
}
