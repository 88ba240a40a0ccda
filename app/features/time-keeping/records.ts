/*
 * Describes the attendance replies as schemas and derives a type of the same name from each, so
 * that a field is changed in one place. `TeacherCheckIn` leaves its times as text for `readOwnDay`
 * to convert, whereas `EmployeeAttendance` has dates as soon as it is read.
 */
import { nullish, picklist, pipe, transform } from 'valibot';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { int, list, number, type Read, record, type Schema, text } from '#service/reply.ts';
import { readServerTime } from '#text/dates.ts';

export const TeacherCheckIn = record({
  FaceAngleCountSet: int,
  ArrivalTime: text,
  DepartureTime: text,
  AttendanceStatus: picklist(Object.values(AttendanceStatus)),
});
export type TeacherCheckIn = Read<typeof TeacherCheckIn>;

export const WorksheetDayStatus = {
  notCheckIn: 0,
  full: 1,
  partTime: 2,
  absent: 3,
  absentNotReason: 4,
  future: 5,
} as const;

/**
 * Null and a missing time are let through like text, so an open arrival or departure doesn't spoil
 * the whole day.
 */
const time = pipe(
  nullish(text),
  transform((value) => readServerTime(value ?? '')),
) as Schema<Date | undefined>;

/** One working day of the signed-in member of staff. */
export const EmployeeAttendance = record({
  Date: time,
  EmployeeAttendanceStatus: picklist(Object.values(WorksheetDayStatus)),
  ArrivalTime: time,
  DepartureTime: time,
  /** 1 for a whole day. */
  NumberAttendance: number,
  AbsenceReason: text,
});
export type EmployeeAttendance = Read<typeof EmployeeAttendance>;

export const EmployeeAttendanceMonth = record({
  NumInSchool: number,
  NumAbsent: number,
  NumAbsentNoPermission: number,
  ListAttendance: list(EmployeeAttendance),
});
export type EmployeeAttendanceMonth = Read<typeof EmployeeAttendanceMonth>;
