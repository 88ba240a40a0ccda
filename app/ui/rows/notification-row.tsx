import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import styles from './notification-row.module.css';

interface NotificationRowProps {
  /** The icon of its kind, or its sender's picture. */
  picture: ReactNode;
  title?: string | undefined;
  time: string;
  unread: boolean;
  onOpen?: () => void;
  /** What it says. */
  children: ReactNode;
}

export function NotificationRow(props: NotificationRowProps) {
  const { picture, title, time, unread, onOpen, children } = props;
  return (
    <article className={styles.row} data-unread={unread || undefined}>
      {picture}
      <div className={styles.texts}>
        {title && <h2 className={styles.title}>{title}</h2>}
        {children}
        <time className={styles.time}>{time}</time>
      </div>
      {/* Over the whole row, also over links in its text. */}
      {onOpen && (
        <button
          type="button"
          className={styles.open}
          aria-label={unread ? `${t('not_read')}: ${title || time}` : title || time}
          onClick={onOpen}
        />
      )}
    </article>
  );
}
