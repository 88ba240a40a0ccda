import type { StudentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';
import {
  AttendanceStatus,
  type Direction,
  type StudentAttendanceDetail,
  type StudentPeriodAttendance,
} from './records';

/** A child's attendance of one day. */
export interface StudentAttendanceRow extends StudentSummary {
  status: AttendanceStatus;
  numMessage?: number | undefined;
  arrivalTime?: Date | undefined;
  arrivalImage?: string | undefined;
  departureTime?: Date | undefined;
  departureImage?: string | undefined;
  /** Set while the day belongs to a parent's request for leave. */
  studentLeaveRequestId?: string | undefined;
  relationshipName?: string | undefined;
  sendDate?: Date | undefined;
  startDate?: Date | undefined;
  endDate?: Date | undefined;
  absenceReason?: string | undefined;
  /** The parents' own words, where the list tells them apart from what was recorded. */
  requestReason?: string | undefined;
  /** What has become of the request: a `LeaveRequestStatus`. */
  leaveStatus?: number | undefined;
  approveBy?: string | undefined;
  approveGender?: number | undefined;
  approveDate?: Date | undefined;
  approveAvatar?: string | undefined;
}

/**
 * What a reply leaves out about the child is taken from the row that it replaces. Its class stays in
 * any case: a child of a sub class would else be marked in the main class next time.
 */
export function attendanceRow(
  detail: StudentAttendanceDetail,
  known?: StudentSummary & Pick<StudentAttendanceRow, 'numMessage' | 'requestReason'>,
): StudentAttendanceRow {
  const leave = detail.StudentLeaveRequest ?? {};
  const requestReason = leave.Content || leave.Reason;
  return {
    studentId: detail.StudentId || known?.studentId || '',
    fullName: detail.FullName || known?.fullName,
    nickName: detail.NickName || known?.nickName,
    avatarUrl: detail.AvatarUrl || known?.avatarUrl,
    classroomId: known?.classroomId || detail.ClassroomId,
    className: known?.className || detail.ClassName,
    numMessage: detail.NumMessage ?? known?.numMessage,
    status: detail.AttendanceStatus ?? AttendanceStatus.notAttend,
    arrivalTime: readServerTime(detail.ArrivalTime),
    arrivalImage: detail.ArrivalImage || imageOf(detail, AttendanceStatus.attended),
    departureTime: readServerTime(detail.DepartureTime),
    departureImage: detail.DepartureImage || imageOf(detail, AttendanceStatus.goneHome),
    studentLeaveRequestId: detail.StudentLeaveRequestId || undefined,
    relationshipName: detail.RelationshipName || leave.RelationshipName,
    sendDate: firstTime(detail.SendDate, leave.SendDate, leave.Created),
    startDate: firstTime(detail.StartDate, leave.StartDate),
    endDate: firstTime(detail.EndDate, leave.EndDate),
    absenceReason: detail.AbsenceReason || requestReason,
    requestReason: requestReason || known?.requestReason,
    leaveStatus: detail.LeaveRequestStatus ?? leave.Status,
    approveBy: detail.ApproveBy || leave.ApproveBy,
    approveGender: detail.ApproveGender ?? leave.ApproveGender,
    approveDate: firstTime(detail.ApproveDate, leave.ApproveDate),
    approveAvatar: detail.ApproveAvatar || leave.ApproveAvatar,
  };
}

/** An empty text or the year 1 says no more than a field that is absent. */
function firstTime(...texts: (string | undefined)[]): Date | undefined {
  return texts.flatMap((text) => readServerTime(text) ?? [])[0];
}

function imageOf({ AttendanceImages = [] }: StudentAttendanceDetail, direction: Direction) {
  return AttendanceImages.find((image) => image.AttendanceImageType === direction)
    ?.AttendanceImageUrl;
}

export function hasGoneHome({ status, departureTime }: StudentAttendanceRow): boolean {
  return status === AttendanceStatus.goneHome || !!departureTime;
}

export function isAbsent(status: AttendanceStatus | undefined): boolean {
  return status === AttendanceStatus.absent || status === AttendanceStatus.absentNoPermission;
}

/** What can be done about a child's day rests on this, whatever the code. */
export type DayState = 'unmarked' | 'requested' | 'atSchool' | 'goneHome' | 'absent';

export function stateOf(row: StudentAttendanceRow): DayState {
  if (isAbsent(row.status)) return 'absent';
  if (row.status === AttendanceStatus.notAttend) {
    return row.studentLeaveRequestId ? 'requested' : 'unmarked';
  }
  return hasGoneHome(row) ? 'goneHome' : 'atSchool';
}

/** Whether the same is recorded of both days. What parents have asked for is no record yet. */
export function isAsMarked(now: StudentAttendanceRow, seen: StudentAttendanceRow): boolean {
  const [mark, before] = [now, seen].map((day) =>
    stateOf({ ...day, studentLeaveRequestId: undefined }),
  );
  return mark === before;
}

/** Whether a day is as the user has seen it; a request for leave that is gone changes nothing. */
export function isAsSeen(now: StudentAttendanceRow, seen: StudentAttendanceRow): boolean {
  const isAskedSince = stateOf(now) === 'requested' && stateOf(seen) !== 'requested';
  return isAsMarked(now, seen) && !isAskedSince;
}

export interface DayRecord {
  day: Date;
  status: AttendanceStatus;
}

/** A child's week or month. */
export interface PeriodAttendanceRow extends StudentSummary {
  numInClass: number;
  numAbsent: number;
  numAbsentNoPermission: number;
  numNotCheckIn: number;
  notCheckInDates: Date[];
  dayRecords: DayRecord[];
}

export function periodRow(period: StudentPeriodAttendance): PeriodAttendanceRow {
  return {
    studentId: period.StudentId ?? '',
    fullName: period.FullName,
    nickName: period.NickName,
    avatarUrl: period.AvatarUrl,
    classroomId: period.ClassroomId,
    className: period.ClassName,
    numInClass: period.NumInClass ?? 0,
    numAbsent: period.NumAbsent ?? 0,
    numAbsentNoPermission: period.NumAbsentNoPermission ?? 0,
    numNotCheckIn: period.NumNotCheckIn ?? 0,
    notCheckInDates: (period.NotCheckInDates ?? []).flatMap((text) => readServerTime(text) ?? []),
    dayRecords: (period.StudentAttendanceDetails ?? []).flatMap((record) => {
      const day = readServerTime(record.AttendanceDate);
      // A state that this app doesn't know is one of the absences.
      return day ? { day, status: record.AttendanceStatus ?? AttendanceStatus.absent } : [];
    }),
  };
}
