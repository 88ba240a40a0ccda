import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import { formatDate, readServerTime } from '#text/dates.ts';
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

/** At work or not is told by the times alone: some services leave the status of such a day as it was. */
export function byTimes(day: OwnDay): OwnDay {
  const { attended, notAttend, absent, absentNoPermission } = AttendanceStatus;
  if (day.status === absent || day.status === absentNoPermission) return day;
  return { ...day, status: day.arrival ? attended : notAttend };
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

/** Who has come can leave, once. */
export function mayClock(day: OwnDay, direction: Direction): boolean {
  const state = ownDayState(byTimes(day), false);
  return state === (direction === AttendanceStatus.attended ? 'not there yet' : 'at work');
}

export function isClocked(day: OwnDay, direction: Direction, time: Date): boolean {
  const clocked = direction === AttendanceStatus.attended ? day.arrival : day.departure;
  return formatDate(clocked, 'HHmm') === formatDate(time, 'HHmm');
}
