/*
 * Shows the picture, title and name of whoever answered an absence, with the time; `AbsenceAnswer`
 * renders it only where `approveBy` is set.
 */
import { formatDate } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Avatar } from '#ui/pictures/avatar.tsx';
import type { StudentAttendanceRow } from '../rows';
import styles from './recorder.module.css';

/** Who has recorded or confirmed an absence, and when. */
export function Recorder({ of: row }: { of: StudentAttendanceRow }) {
  const { approveBy, approveGender, approveDate, approveAvatar } = row;
  // Compared with `undefined`, so that a gender stored as 0 would still count as known.
  const title = approveGender === undefined ? t('Giáo viên') : honorificFor(approveGender);
  return (
    <div className={styles.recorder}>
      <Avatar photo={approveAvatar} size={34} />
      <p>
        {title} {approveBy}
        <small>{formatDate(approveDate, 'HH:mm, dd/MM/yyyy')}</small>
      </p>
    </div>
  );
}
