import type { App } from '#app.ts';
import { uploadAttendancePhoto } from '#service/uploads.ts';
import type { StudentSummary } from '#session/students.ts';
import { isToCome } from '#text/dates.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { type TextKey, t } from '#text/translate.ts';
import { areas } from './areas';
import { isAsMarked, isAsSeen, markAsSeen } from './mark-as-seen';
import { AttendanceStatus } from './records';
import { fetchStudentDays, putStatus, type StatusPath } from './requests';
import { attendanceRow, type StudentAttendanceRow, stateOf } from './rows';

interface StatusChange {
  path: StatusPath;
  status: AttendanceStatus;
  /** What analytics are told. */
  action: string;
  /** Analytics are also told whether it was done by hand or with a photo. */
  tellsWay?: true;
  toast?: TextKey;
  /** Takes a result back; only some areas tell the user. */
  cancels?: true;
  /** Covers the screen: it is sent from a sheet, not from a list in which others wait. */
  covers?: true;
}

const changes = {
  arrive: {
    path: 'StatusInClass',
    status: AttendanceStatus.attended,
    action: 'Điểm danh đến',
    tellsWay: true,
    toast: 'toast_attendance_success',
  },
  goHome: {
    path: 'StatusWentHome',
    status: AttendanceStatus.goneHome,
    action: 'Điểm danh về',
    tellsWay: true,
    toast: 'toast_attendance_went_home_success',
  },
  cancelArrival: {
    path: 'StatusNotCheckedIn',
    status: AttendanceStatus.notAttend,
    action: 'Hủy kết quả điểm danh',
    toast: 'toast_discard_attendance_success',
    cancels: true,
  },
  cancelDeparture: {
    path: 'CancelWentHome',
    status: AttendanceStatus.attended,
    action: 'Hủy kết quả điểm danh',
    toast: 'toast_discard_went_home_success',
    cancels: true,
  },
  /** For a past day that nobody has marked. */
  makeUp: {
    path: 'StatusInClass',
    status: AttendanceStatus.attended,
    action: 'Điểm danh bù',
    covers: true,
  },
} satisfies Record<string, StatusChange>;

/** What can happen to one child on one day; absences go by `AbsenceForm`. */
export type StatusChangeName = keyof typeof changes;

/** Nobody arrives on a day off, nor on one that is still to come. */
export function arrivesOn({ session }: App, date: Date): boolean {
  return session.dayType(date) === 'normal' && !isToCome(date);
}

/** The child's day as the change will leave it. */
export function changedDay(
  name: StatusChangeName,
  child: StudentAttendanceRow,
): StudentAttendanceRow {
  return { ...child, status: changes[name].status, departureTime: undefined };
}

/**
 * Changes a child's state, as long as it is the one that the user has seen, and tells her. Gives the
 * child's day as the service has it now, or nothing when that failed or the same child is being
 * changed already.
 */
export function changeStatus(
  app: App,
  name: StatusChangeName,
  child: StudentAttendanceRow,
  date: Date,
  photo?: File,
): Promise<StudentAttendanceRow | undefined> {
  const { path, action, tellsWay, toast, cancels, covers }: StatusChange = changes[name];
  const { asksToCancel, photos } = areas[app.area];
  const isUnchanged = name === 'makeUp' ? isAsMarked : isAsSeen;
  return app.task(
    async () => {
      if (tellsWay) logAttendance(app, photo ? photos.logged : 'Điểm danh thường');
      logAttendance(app, action);
      const uploaded = photo && (await uploadAttendancePhoto(app.service, photo));
      const { days, overtaken } = await markAsSeen({
        seen: [child],
        read: (children) => fetchStudentDays(app, children, date),
        fits: (now, seen) => isUnchanged(now, seen) || completes(name, now, seen, photo),
        isDone: (now, seen) => isAsWanted(name, now, seen),
        write: async () => {
          const reply = await putStatus(app.service, path, child, date, { photo: uploaded });
          return [attendanceRow(reply, child)];
        },
      });
      if (overtaken.length > 0) tellOvertaken(app, overtaken);
      else if (toast && (!cancels || asksToCancel)) showChildToast(app, toast, child);
      return days[0];
    },
    { key: keyOf(child), cover: covers ?? false, changes: ['attendance'] },
  );
}

/** Whether a day is as the change leaves it. Where it was so before, only a photo was to come. */
export function isAsWanted(
  name: StatusChangeName,
  now: StudentAttendanceRow,
  seen: StudentAttendanceRow,
): boolean {
  const isOpen = (day: StudentAttendanceRow) => stateOf(changedDay(name, day)) !== stateOf(day);
  const hasNewPhoto =
    now.arrivalImage !== seen.arrivalImage || now.departureImage !== seen.departureImage;
  return !isOpen(now) && (isOpen(seen) || hasNewPhoto);
}

/**
 * Whether a day that is so already still lacks what the mark brings: a photo, or an answer to the
 * parents' request for leave, which only an arrival gives.
 */
export function completes(
  name: StatusChangeName,
  now: StudentAttendanceRow,
  seen: StudentAttendanceRow,
  photo?: File,
): boolean {
  const image = name === 'goHome' ? now.departureImage : now.arrivalImage;
  const isMissing = stateOf(seen) === 'requested' || (!!photo && !image);
  return isMissing && isAsWanted(name, now, seen);
}

export function isChanging(app: App, child: StudentSummary): boolean {
  return app.isWriting(keyOf(child));
}

/** How a child's day stands at the service; nothing when it can't be asked. */
export function askStatus(
  app: App,
  child: StudentSummary,
  date: Date,
): Promise<StudentAttendanceRow | undefined> {
  const read = async () => (await fetchStudentDays(app, [child], date))[0];
  // Under the same key no change can begin that this answer would then hide.
  return app.task(() => read().catch(() => undefined), { key: keyOf(child), isRead: true });
}

function keyOf({ studentId }: StudentSummary) {
  return `attendance of ${studentId}`;
}

export function showChildToast(app: App, toast: TextKey, { fullName, nickName }: StudentSummary) {
  app.toasts.show('success', t(toast, { fullName: formatNameWithDetail(fullName, nickName) }));
}

/** A colleague has recorded something else: it stays, and the rows show it. */
export function tellOvertaken(app: App, children: readonly StudentSummary[]) {
  const names = children.map(({ fullName, nickName }) => formatNameWithDetail(fullName, nickName));
  const text = t('Nội dung đã thay đổi, vui lòng xem lại trước khi tiếp tục');
  app.toasts.show('error', `${names.join(', ')}: ${text}`);
}

export function logAttendance(app: App, action: string) {
  app.analytics.log('Nuôi dạy trẻ', 'Điểm danh', action);
}

export function logLeaveRequest(app: App, action: string) {
  app.analytics.log('Tương tác', 'Đơn xin nghỉ', action);
}
