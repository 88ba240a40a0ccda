import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '../icons/icon';
import { Button } from './button';
import emptyState from './empty-state.module.css';
import styles from './load-failure.module.css';

interface LoadFailureProps {
  onRetry: () => void;
  /** What else can be done. */
  children?: ReactNode;
}

/** In the place of what could not be read. */
export function LoadFailure({ onRetry, children }: LoadFailureProps) {
  return (
    <div className={emptyState.place}>
      <Icon name="ic_warning" size={64} />
      <p className={emptyState.title}>{t('Có lỗi xảy ra, vui lòng thử lại')}</p>
      <Button look="tint" onClick={onRetry}>
        {t('try_again')}
      </Button>
      {children}
    </div>
  );
}

/** Beside what could be read before. */
export function LoadFailureLine({ onRetry }: LoadFailureProps) {
  return (
    <p className={styles.line} role="alert">
      {t('Có lỗi xảy ra, vui lòng thử lại')}
      <Button look="text" onClick={onRetry}>
        {t('try_again')}
      </Button>
    </p>
  );
}
