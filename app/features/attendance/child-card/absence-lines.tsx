import { formatDate, formatDays } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Tag } from '#ui/rows/tag.tsx';
import { AttendanceStatus } from '../records';
import type { StudentAttendanceRow } from '../rows';
import styles from './absence-lines.module.css';
import { Recorder } from './recorder';

interface RequestLinesProps {
  of: StudentAttendanceRow;
  /** Says on top that the parents have asked for leave. */
  tagged?: boolean | undefined;
}

/** What the parents have written, and when. */
export function RequestLines({ of: row, tagged }: RequestLinesProps) {
  const { absenceReason, relationshipName, sendDate } = row;
  return (
    <div className={styles.lines}>
      {absenceReason && <p className={styles.reason}>{absenceReason}</p>}
      <div className={styles.sender} data-tagged={tagged}>
        {tagged && <Tag tone="waiting">{t('absent_request_count', { count: 1 })}</Tag>}
        {sendDate && (
          <p>
            {relationshipName ?? t('parent')}
            {t(' bé gửi lúc ')}
            {formatDate(sendDate, 'HH:mm, dd/MM/yyyy')}
          </p>
        )}
      </div>
    </div>
  );
}

/** The days for which parents have asked, unless it is today alone. */
export function LeaveDays({ of: { startDate, endDate } }: { of: StudentAttendanceRow }) {
  const days = formatDays(startDate, endDate);
  if (!days || days === formatDate(new Date())) return null;
  return <strong>{`${t('Nghỉ ngày')} ${days}`}</strong>;
}

/** Who has recorded the absence, and whether with permission. */
export function AbsenceAnswer({ of: row }: { of: StudentAttendanceRow }) {
  const isExcused = row.status === AttendanceStatus.absent;
  return (
    <div className={styles.answer}>
      {row.approveBy && <Recorder of={row} />}
      <Tag tone={isExcused ? 'leave' : 'no-leave'}>{t(isExcused ? 'Có phép' : 'Không phép')}</Tag>
    </div>
  );
}
