import { t } from '../../text/translate';
import { Button } from '../basics/button';
import { EmptyState } from '../basics/empty-state';
import styles from './load-failure.module.css';

interface LoadFailureProps {
  onRetry: () => void;
}

/** In the place of what could not be read. */
export function LoadFailure({ onRetry }: LoadFailureProps) {
  return <EmptyState title={t('Có lỗi xảy ra, vui lòng thử lại')} onRetry={onRetry} />;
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
