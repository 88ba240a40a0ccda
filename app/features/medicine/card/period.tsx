import { formatDays } from '#text/dates.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { MedicineRequest } from '../records';
import styles from './card.module.css';

interface PeriodProps {
  of: Pick<MedicineRequest, 'start' | 'end' | 'days'>;
  /** What comes first and stands out. */
  first?: 'dates' | 'days';
}

/** From when to when, and on how many days. */
export function Period({ of: { start, end, days }, first = 'dates' }: PeriodProps) {
  const dates = formatDays(start, end);
  const count = `${days}\u00a0ngày`;
  const [one, other] = first === 'dates' ? [dates, count] : [count, dates];
  return (
    <p className={styles.period}>
      <Icon name="ic_calendar_medicine" />
      <span>
        <strong>{one}</strong> {other && `(${other})`}
      </span>
    </p>
  );
}
