import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';
import styles from './timeline-row.module.css';

interface TimelineRowProps {
  title: ReactNode;
  children?: ReactNode;
}

/** One step of a history. The rows of a list share one line through their dots. */
export function TimelineRow({ title, children }: TimelineRowProps) {
  return (
    <li className={styles.row}>
      <Icon name="ic_status_active" size={16} className={styles.dot} />
      <div className={styles.card}>
        <div className={styles.title}>{title}</div>
        {children}
      </div>
    </li>
  );
}
