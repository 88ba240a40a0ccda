import { observer } from 'mobx-react-lite';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import type { Dashboard } from '../dashboard';
import styles from './unread-figures.module.css';

/** Said once for all cards whose figures could not be read, in sight wherever the page is scrolled to. */
export const UnreadFigures = observer(({ of: { unread, retry } }: { of: Dashboard }) =>
  unread.length > 0 ? (
    <div className={styles.place}>
      <LoadFailureLine onRetry={retry} />
    </div>
  ) : null,
);
