/*
 * Draws a bar filled to done/total: 3 of 4 gives 75%, a total of 0 stays empty.
 */
import styles from './progress-bar.module.css';

export function ProgressBar({ done = 0, total = 0 }: { done?: number; total?: number }) {
  const share = total > 0 ? Math.min(done / total, 1) : 0;
  return (
    <span className={styles.track}>
      <span className={styles.done} style={{ width: `${share * 100}%` }} />
    </span>
  );
}
