import { formatAmount } from '#text/numbers.ts';
import type { Tone } from '../tone';
import styles from './amount-line.module.css';

export interface AmountLineProps {
  label: string;
  amount: number | undefined;
  tone?: Tone;
  /** Stands below the label. */
  note?: string | undefined;
}

/** What an amount is, and the amount at the end of the line. */
export function AmountLine({ label, amount, tone, note }: AmountLineProps) {
  return (
    <span className={styles.line}>
      <span className={styles.label}>
        {label}
        {note && <small>{note}</small>}
      </span>
      <b data-tone={tone}>{amount === undefined ? '' : formatAmount(amount)}</b>
    </span>
  );
}
