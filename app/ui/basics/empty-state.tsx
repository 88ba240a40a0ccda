import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Illustration } from '../icons/illustration';
import type { IllustrationName } from '../icons/illustration-names';
import styles from './empty-state.module.css';

interface EmptyStateProps {
  picture?: IllustrationName;
  title?: string;
  message?: string;
  children?: ReactNode;
}

/** Stands in the middle of the place of a list that has nothing to show. */
export function EmptyState({
  picture = 'ic_empty_default',
  title,
  message,
  children,
}: EmptyStateProps) {
  return (
    <div className={styles.place}>
      <Illustration name={picture} />
      {(title || !message) && <p className={styles.title}>{title || t('Không có dữ liệu')}</p>}
      {message && <p>{message}</p>}
      {children}
    </div>
  );
}
