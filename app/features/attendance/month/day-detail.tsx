/*
 * Shows one day's record of a child in a sheet and answers whether the user asked to change it.
 * The status picks the body: the kind of absence with its reason and recorder, or the hours of
 * arrival and departure. Nothing is changed here; ChildMonth.openDay waits for the answer and
 * leads on to the edit.
 */
import { formatDate, weekdayDateLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layers } from '#ui/layers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { Picture } from '#ui/pictures/picture.tsx';
import { Recorder } from '../child-card/recorder';
import { AttendanceStatus } from '../records';
import { isAbsent, type StudentAttendanceRow } from '../rows';
import styles from './day-detail.module.css';

/** Shows what was recorded for a child on one day; true when the user wants to change it. */
export function openDayDetail(
  layers: Layers,
  child: StudentAttendanceRow,
  day: Date,
): Promise<boolean | undefined> {
  // Only the edit button closes with true. The type also allows undefined, and openDay stops on
  // any falsy answer.
  return openSheet<boolean>(layers, { title: weekdayDateLabel(day) }, (close) => (
    <div className={styles.detail}>
      <ChildHeader
        fullName={child.fullName}
        nickname={child.nickName}
        photo={child.avatarUrl}
        className={child.className}
      />
      <h3>{t('Thông tin điểm danh')}</h3>
      {isAbsent(child.status) ? <Absence child={child} /> : <Hours child={child} />}
      <Button
        size="large"
        block
        icon="ic_edit_confirm_attendance_student_month"
        onClick={() => close(true)}
      >
        {t('Sửa kết quả điểm danh')}
      </Button>
    </div>
  ));
}

function Absence({ child }: { child: StudentAttendanceRow }) {
  // The caller has already checked isAbsent, so each absent status other than `absent` is shown as
  // being without permission.
  const isExcused = child.status === AttendanceStatus.absent;
  return (
    <div className={styles.absence}>
      <p className={styles.kind} data-tone={isExcused ? 'leave' : 'no-leave'}>
        <Icon name={isExcused ? 'ic_absent_accept_mini' : 'ic_absent_refused_mini'} />
        {t(isExcused ? 'Nghỉ có phép' : 'Nghỉ không phép')}
      </p>
      {child.absenceReason && <p>{child.absenceReason}</p>}
      {child.approveBy && <Recorder of={child} />}
    </div>
  );
}

function Hours({ child }: { child: StudentAttendanceRow }) {
  const { arrivalTime, arrivalImage, departureTime, departureImage } = child;
  // One photo is enough to give both sides a picture. With an arrival photo alone, the departure
  // side still draws a Picture, without a photo.
  const hasPhotos = !!arrivalImage || !!departureImage;
  // A time that formats to an empty text shows as a dash.
  const side = (label: string, time: Date | undefined, photo: string | undefined) => (
    <div className={styles.side}>
      <p>
        <Icon name="ic_time_attendance" size={20} />
        {label}
      </p>
      {hasPhotos && <Picture photo={photo} className={styles.photo ?? ''} />}
      <strong>{formatDate(time, 'HH:mm') || '-'}</strong>
    </div>
  );
  // React leaves out an attribute that is undefined, but would write false as "false", which a
  // style selector on the bare attribute would still match.
  return (
    <div className={styles.hours} data-photos={hasPhotos || undefined}>
      {side(t('Đến lớp'), arrivalTime, arrivalImage)}
      {side(t('Ra về'), departureTime, departureImage)}
    </div>
  );
}
