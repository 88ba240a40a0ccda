import type { ReactNode } from 'react';
import { t } from '../../text/translate';
import { Button } from './button';
import styles from './empty-state.module.css';
import { Illustration } from './illustration';
import type { IllustrationName } from './illustration-names';

interface EmptyStateProps {
  picture?: IllustrationName;
  title?: string;
  message?: string;
  /** After a failure: tries again. */
  onRetry?: () => void;
  children?: ReactNode;
}

/** Stands in the middle of the place of a list that has nothing to show. */
export function EmptyState({
  picture = 'ic_empty_default',
  title,
  message,
  onRetry,
  children,
}: EmptyStateProps) {
  return (
    <div className={styles.place}>
      <Illustration name={picture} />
      {(title || !message) && <p className={styles.title}>{title || t('Không có dữ liệu')}</p>}
      {message && <p>{message}</p>}
      {onRetry && (
        <Button look="tint" onClick={onRetry} className={styles.retry}>
          {t('try_again')}
        </Button>
      )}
      {children}
    </div>
  );
}
