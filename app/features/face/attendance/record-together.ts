import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { putStatuses, rowsOf } from '#features/attendance/requests.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { logAttendance, showChildToast } from '#features/attendance/status-changes.ts';
import { uploadAttendancePhoto, uploadKind } from '#service/uploads.ts';
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import type { RecognitionLog } from './recognition/recognition-log';

const KEY = 'attendance of several children';

/** Marks children in one request, with the photo on which they are if there is one. Gives their new rows. */
export async function recordTogether(
  app: App,
  children: readonly StudentSummary[],
  { argumentAttendanceFor, argumentDate }: FaceArgs,
  log: RecognitionLog,
  photo?: File,
): Promise<StudentAttendanceRow[] | undefined> {
  const isArrival = argumentAttendanceFor === AttendanceStatus.attended;
  const write = async () => {
    logAttendance(app, photo ? 'Điểm danh khuôn mặt' : 'Điểm danh thường');
    logAttendance(app, isArrival ? 'Điểm danh đến' : 'Điểm danh về');
    if (photo) log.confirms(children);
    // The manager's area files these photos apart.
    const kind = app.area === 'branch' ? uploadKind.person : uploadKind.attendance;
    const image = photo && (await uploadAttendancePhoto(app.service, photo, kind));
    const path = isArrival ? 'StatusInClass' : 'StatusWentHome';
    return putStatuses(app.service, path, children, argumentDate, image);
  };
  const details = await app.task(
    () =>
      write().catch((error) => {
        if (photo) log.confirmationFailed(children, error);
        throw error;
      }),
    { key: KEY, changes: ['attendance'] },
  );
  if (!details) return undefined;
  if (photo) log.confirmed(children, isArrival, details);
  tellSuccess(app, children, isArrival);
  return rowsOf(details);
}

export function isRecording(app: App): boolean {
  return app.isWriting(KEY);
}

function tellSuccess(app: App, children: readonly StudentSummary[], isArrival: boolean) {
  const [child, ...more] = children;
  if (child && more.length === 0) {
    const single = isArrival ? 'toast_attendance_success' : 'toast_attendance_went_home_success';
    return showChildToast(app, single, child);
  }
  const number = String(children.length);
  app.toasts.show('success', t('toast_attendance_multi_success', { number }));
}
