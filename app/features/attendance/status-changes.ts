import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { uploadAttendancePhoto } from '#service/uploads.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { type TextKey, t } from '#text/translate.ts';
import { areas } from './areas';
import { AttendanceStatus } from './records';
import { fetchStudentDays, putStatus, type StatusPath } from './requests';
import { attendanceRow, isAsMarked, isAsSeen, type StudentAttendanceRow, stateOf } from './rows';

type Day = StudentAttendanceRow;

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

/**
 * The child's day as the change will leave it. To one who has gone home, an arrival only adds its
 * photo.
 */
export function changedDay(name: StatusChangeName, child: Day): Day {
  if (name === 'arrive' && stateOf(child) === 'goneHome') return child;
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
  child: Day,
  date: Date,
  photo?: File,
): Promise<Day | undefined> {
  const { path, action, tellsWay, toast, cancels, covers }: StatusChange = changes[name];
  const { asksToCancel, photos } = areas[app.area];
  return app.task(
    async () => {
      if (tellsWay) logAttendance(app, photo ? photos.logged : 'Điểm danh thường');
      logAttendance(app, action);
      const uploaded = photo && (await uploadAttendancePhoto(app.service, photo));
      const mark = { name, seen: [child], date, photo };
      const { days, overtaken } = await markAsSeen(app, mark, async () => {
        const reply = await putStatus(app.service, path, child, date, { photo: uploaded });
        return [attendanceRow(reply, child)];
      });
      if (overtaken.length > 0) tellOvertaken(app, overtaken);
      else if (toast && (!cancels || asksToCancel)) showChildToast(app, toast, child);
      return days[0];
    },
    { key: keyOf(child), cover: covers ?? false, changes: ['attendance'] },
  );
}

interface Mark {
  name: StatusChangeName;
  /** The children's day as the user has seen it. */
  seen: readonly Day[];
  date: Date;
  photo: File | undefined;
  /** They have been seen before a camera: whom nobody has marked is there all the same. */
  areInView?: boolean;
}

interface Marked {
  days: readonly Day[];
  /** Those that a colleague has marked in another way meanwhile. */
  overtaken: readonly Day[];
}

/**
 * Marks the children whose day the service still holds as the user has seen it; what colleagues have
 * recorded since stays. When the answer is lost, the service is asked what became of it.
 */
export async function markAsSeen(
  app: App,
  { name, seen, date, photo, areInView }: Mark,
  write: (children: readonly Day[]) => Promise<readonly Day[]>,
): Promise<Marked> {
  const ofChild = ({ studentId }: Day, days: readonly Day[]) =>
    days.find((day) => day.studentId === studentId) as Day;
  const imageOf = (day: Day) => (name === 'goHome' ? day.departureImage : day.arrivalImage);
  const isMarked = (day: Day) => isAsMarked(day, changedDay(name, ofChild(day, seen)));
  const isOpen = (day: Day) => {
    const before = ofChild(day, seen);
    if (areInView && day.status === AttendanceStatus.notAttend) return true;
    // A colleague's mark may lack the photo, or the answer to the parents' request for leave.
    const isLacking = (photo && !imageOf(day)) || stateOf(before) === 'requested';
    if (isMarked(day) && isLacking) return true;
    // A month doesn't show such requests.
    return name === 'makeUp' ? isAsMarked(day, before) : isAsSeen(day, before);
  };

  const now = await fetchStudentDays(app, seen, date);
  const open = now.filter(isOpen);
  const others = now.filter((day) => !open.includes(day));
  const find = async () => {
    const later = await fetchStudentDays(app, open, date);
    const hasPhoto = (day: Day) => !photo || imageOf(day) !== imageOf(ofChild(day, open));
    return later.every((day) => isMarked(day) && hasPhoto(day)) && later;
  };
  const marked = open.length > 0 ? await surely(() => write(open), find) : [];
  return { days: [...marked, ...others], overtaken: others.filter((day) => !isMarked(day)) };
}

export function isChanging(app: App, child: StudentSummary): boolean {
  return app.isWriting(keyOf(child));
}

/** How a child's day stands at the service; nothing when it can't be asked. */
export function askStatus(app: App, child: StudentSummary, date: Date): Promise<Day | undefined> {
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
  app.tellFailure(new Overtaken(names.join(', ')));
}

export function logAttendance(app: App, action: string) {
  app.analytics.log('Nuôi dạy trẻ', 'Điểm danh', action);
}

export function logLeaveRequest(app: App, action: string) {
  app.analytics.log('Tương tác', 'Đơn xin nghỉ', action);
}
