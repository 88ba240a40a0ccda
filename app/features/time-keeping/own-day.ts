import { AttendanceStatus } from '#features/attendance/records.ts';
import { readServerTime } from '#text/dates.ts';
import type { TeacherCheckIn } from './records';

/** The day of the signed-in member of staff. */
export interface OwnDay {
  status: AttendanceStatus;
  arrival: Date | undefined;
  departure: Date | undefined;
  /** Photos of the own face that the service knows. */
  faces: number;
}

export function readOwnDay(reply: TeacherCheckIn): OwnDay {
  return {
    status: reply.AttendanceStatus ?? AttendanceStatus.notAttend,
    arrival: readServerTime(reply.ArrivalTime),
    departure: readServerTime(reply.DepartureTime),
    faces: reply.FaceAngleCountSet ?? 0,
  };
}

export type OwnDayState =
  'on leave' | 'absent' | 'face unknown' | 'not there yet' | 'at work' | 'over';

/** `byFace` where staff clock in with their face. */
export function ownDayState(day: OwnDay, byFace: boolean): OwnDayState {
  const { status, arrival, departure, faces } = day;
  if (status === AttendanceStatus.absent) return 'on leave';
  if (status === AttendanceStatus.absentNoPermission) return 'absent';
  if (byFace && faces < 1) return 'face unknown';
  const isAtWork = status === AttendanceStatus.attended;
  if (!isAtWork && !arrival && !departure) return 'not there yet';
  return isAtWork && arrival && !departure ? 'at work' : 'over';
}
