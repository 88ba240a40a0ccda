/*
 * Draws one day as a list item whose shape hangs on `workdayLook`: with a look there are a badge
 * and the hours, without one a line saying that there is no data. The reason for an absence is
 * added for the tone `leave` alone.
 */
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { EmployeeAttendance } from '../records';
import { workdayLook } from './day-looks';
import styles from './workday-row.module.css';

/** One working day with its hours, or why there are none. */
export function WorkdayRow({ day }: { day: EmployeeAttendance }) {
  const look = workdayLook(day);
  return (
    <li className={styles.row}>
      <p className={styles.head}>
        <Icon name="ic_calendar_new" size={20} />
        <span>{formatDate(day.Date)}</span>
        {look && (
          <b className={styles.state} data-tone={look.tone}>
            <Icon name={look.icon} size={20} />
            {look.label}
          </b>
        )}
      </p>
      {look ? (
        <p className={styles.details}>
          <Hour label={t('Giờ đến')} time={day.ArrivalTime} />
          <Hour label={t('Giờ về')} time={day.DepartureTime} />
          {look.tone === 'leave' && day.AbsenceReason}
        </p>
      ) : (
        <p className={styles.details}>{t('no_data_time_keeping')}!</p>
      )}
    </li>
  );
}

/**
 * Takes a missing time and then draws nothing, so the row needn't check: a day with an arrival but
 * no departure shows a single hour.
 */
function Hour({ label, time }: { label: string; time: Date | undefined }) {
  if (!time) return null;
  return (
    <span className={styles.hour}>
      <Icon name="ic_clock" size={20} />
      {label}: <b>{formatDate(time, 'HHhmm')}</b>
    </span>
  );
}
