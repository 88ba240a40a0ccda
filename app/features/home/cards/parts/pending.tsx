import styles from './pending.module.css';

interface PendingProps {
  /** Nothing while it is on its way. */
  value: string | number | undefined;
  /** A text as long as those that can be expected. */
  like?: string;
}

/** A figure, or the place that it will take. */
export function Pending({ value, like = '00' }: PendingProps) {
  if (value !== undefined) return value;
  return (
    <span className={styles.place} aria-hidden>
      {like}
    </span>
  );
}
