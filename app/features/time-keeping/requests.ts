/*
 * Reads and writes attendance under one common path. `fetchOwnDay` turns the reply into an
 * `OwnDay`, while `fetchWorkMonth` hands on the month as its schema read it. `clock` returns
 * nothing of what was stored, so whoever shows the day has to fetch it again afterwards.
 */
import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import { DAY, TIME } from '#service/date-forms.ts';
import type { Service } from '#service/service.ts';
import type { AttendancePhoto } from '#service/uploads.ts';
import { formatDate } from '#text/dates.ts';
import { type OwnDay, readOwnDay } from './own-day';
import { EmployeeAttendanceMonth, TeacherCheckIn } from './records';

const PATH = 'student-attendance/mobile/EmployeeAttendances';

/**
 * The signal may be left out here, so a single look at the day needs no loader to cancel it.
 */
export async function fetchOwnDay(
  service: Service,
  day: Date,
  signal?: AbortSignal,
): Promise<OwnDay> {
  const path = `${PATH}/check/${formatDate(day, DAY)}`;
  return readOwnDay(await service.get('business', path, { reply: TeacherCheckIn, signal }));
}

/** The month in which a day lies. */
export function fetchWorkMonth(
  service: Service,
  day: Date,
  signal: AbortSignal,
): Promise<EmployeeAttendanceMonth> {
  const query = { date: formatDate(day, DAY) };
  return service.get('business', `${PATH}/ByMonth`, {
    query,
    reply: EmployeeAttendanceMonth,
    signal,
  });
}

export interface Clocking {
  employee: { id: string; name: string };
  direction: Direction;
  time: Date;
  photo: AttendancePhoto;
}

/** Records when the signed-in member of staff came or left. */
export async function clock(
  service: Service,
  { employee, direction, time, photo }: Clocking,
): Promise<void> {
  // Goes into one of the two time fields, with null in the other: leaving at 17:00 sends that as
  // `DepartureTime` and null as `ArrivalTime`.
  const now = formatDate(time, TIME);
  const isArrival = direction === AttendanceStatus.attended;
  const body = {
    EmployeeId: employee.id,
    AttendanceStatus: direction,
    AttendanceDate: formatDate(time, DAY),
    AttendanceImages: [photo],
    FullName: employee.name,
    NumberAttendance: 1,
    DepartureTime: isArrival ? null : now,
    ArrivalTime: isArrival ? now : null,
    AttendanceType: 3,
  };
  await service.put('business', `${PATH}/Status`, { body });
}
