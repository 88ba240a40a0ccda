import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { PeriodAttendanceRow } from '../rows';
import styles from './month-figures.module.css';

/** On how many days of a month a child was there, or away with and without permission. */
export function MonthFigures({ of: period }: { of: PeriodAttendanceRow | undefined }) {
  const tiles = [
    { label: t('Đi học'), count: period?.numInClass, icon: 'ic_attended_mini', tone: 'present' },
    { label: t('Có phép'), count: period?.numAbsent, icon: 'ic_absent_accept_mini', tone: 'leave' },
    {
      label: t('Không phép'),
      count: period?.numAbsentNoPermission,
      icon: 'ic_absent_refused_mini',
      tone: 'no-leave',
    },
  ] as const;
  return (
    <ul className={styles.tiles}>
      {tiles.map(({ label, count, icon, tone }) => (
        <li key={label} className={styles.tile}>
          <p data-tone={tone}>
            <Icon name={icon} size={20} />
            {count ?? '-'}
          </p>
          {label}
        </li>
      ))}
    </ul>
  );
}
