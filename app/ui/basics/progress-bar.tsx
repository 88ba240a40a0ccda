/*
 * Draws a bar filled to the share of `done` in `total`.
 */
import type { Tone } from '../tone';
import styles from './progress-bar.module.css';

interface ProgressBarProps {
  done?: number;
  total?: number;
  tone?: Tone;
}

export function ProgressBar({ done = 0, total = 0, tone }: ProgressBarProps) {
  // Without a total the bar is empty instead of dividing by zero; 7 of 5 stops at 100%.
  const share = total > 0 ? Math.min(done / total, 1) : 0;
  return (
    <span className={styles.track} data-tone={tone}>
      <span className={styles.done} style={{ width: `${share * 100}%` }} />
    </span>
  );
}
