import styles from './summary-figures.module.css';

interface SummaryFiguresProps {
  figures: readonly { label: string; count: number | string }[];
  /** What is counted could not be read yet. */
  unread?: boolean;
}

/** Totals, spread over the width. */
export function SummaryFigures({ figures, unread }: SummaryFiguresProps) {
  return (
    <dl className={styles.figures}>
      {figures.map(({ label, count }) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{unread ? '-' : count}</dd>
        </div>
      ))}
    </dl>
  );
}
