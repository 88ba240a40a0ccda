import styles from './summary-figures.module.css';

interface SummaryFiguresProps {
  figures: readonly { label: string; count: number | string }[];
}

/** Totals, spread over the width. */
export function SummaryFigures({ figures }: SummaryFiguresProps) {
  return (
    <dl className={styles.figures}>
      {figures.map(({ label, count }) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{count}</dd>
        </div>
      ))}
    </dl>
  );
}
