import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { putStatuses, rowsOf } from '#features/attendance/requests.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import { isAbsent, type StudentAttendanceRow } from '#features/attendance/rows.ts';
import {
  changedDay,
  logAttendance,
  markAsSeen,
  showChildToast,
  tellOvertaken,
} from '#features/attendance/status-changes.ts';
import { uploadAttendancePhoto, uploadKind } from '#service/uploads.ts';
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import type { RecognitionLog } from './recognition/recognition-log';

const KEY = 'attendance of several children';

/**
 * Marks children in one request, with the photo on which they are if there is one. Gives their new
 * rows. Whom a colleague has marked in another way stays as he is.
 */
export async function recordTogether(
  app: App,
  children: readonly StudentAttendanceRow[],
  { argumentAttendanceFor, argumentDate }: FaceArgs,
  log: RecognitionLog,
  photo?: File,
): Promise<readonly StudentAttendanceRow[] | undefined> {
  const isArrival = argumentAttendanceFor === AttendanceStatus.attended;
  const name = isArrival ? 'arrive' : 'goHome';
  // What the service should still have of a child before the camera, however old the list is: who
  // leaves is at school, who comes is not marked yet or absent.
  const asBefore = (child: StudentAttendanceRow) =>
    isArrival && isAbsent(child.status)
      ? child
      : changedDay(isArrival ? 'cancelArrival' : 'cancelDeparture', child);
  const write = async () => {
    logAttendance(app, photo ? 'Điểm danh khuôn mặt' : 'Điểm danh thường');
    logAttendance(app, isArrival ? 'Điểm danh đến' : 'Điểm danh về');
    if (photo) log.confirms(children);
    // The manager's area files these photos apart.
    const kind = app.area === 'branch' ? uploadKind.person : uploadKind.attendance;
    const image = photo && (await uploadAttendancePhoto(app.service, photo, kind));
    const path = isArrival ? 'StatusInClass' : 'StatusWentHome';
    const mark = { name, seen: children.map(asBefore), date: argumentDate, photo } as const;
    return markAsSeen(app, { ...mark, areInView: !!photo }, async (some) => {
      const details = await putStatuses(app.service, path, some, argumentDate, image);
      if (photo) log.confirmed(some, isArrival, details);
      return rowsOf(details);
    });
  };
  const marked = await app.task(
    () =>
      write().catch((error) => {
        if (photo) log.confirmationFailed(children, error);
        throw error;
      }),
    { key: KEY, changes: ['attendance'] },
  );
  if (!marked) return undefined;
  const { days, overtaken } = marked;
  if (overtaken.length > 0) tellOvertaken(app, overtaken);
  else tellSuccess(app, children, isArrival);
  return days;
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
