/*
 * Gives the working day of an employee, drawn from their id and the day unless they have clocked
 * it. Clocked records are kept per school and take precedence over derived ones, so days and month
 * totals both reflect them. What is derived also depends on the school's calendar and its present
 * day: the same day is first in the future, then running, then over.
 */
import { eachDayOfInterval } from 'date-fns';
import { accounts } from '../account/accounts';
import { Attendance } from '../attendance/attendance-days';
import { between, draw, guid, pick } from '../data/chance';
import { type Day, dayOf } from '../data/days';
import type { Employee } from '../data/people';
import { perSchool, type School } from '../school';

/** How a day counts in the month. */
const Workday = { none: 0, full: 1, partTime: 2, onLeave: 3, absent: 4, future: 5 } as const;

/**
 * Follows what derive returns, so a field added there belongs to clocked records too.
 */
type WorkdayRecord = ReturnType<typeof derive>;

/**
 * Keyed by employee id and day joined together; reading and writing must build the key alike.
 */
const written = perSchool(() => new Map<string, WorkdayRecord>());

export function workdayOn(school: School, employee: Employee, day: Day): WorkdayRecord {
  return written(school).get(employee.EmployeeId + day) ?? derive(school, employee, day);
}

export function clock(
  school: School,
  employee: Employee,
  day: Day,
  isArrival: boolean,
  time: string,
): WorkdayRecord {
  // Starts from the day as it stands, so clocking out keeps an earlier arrival time. The spread
  // must come first, or the old values would overwrite the new ones.
  const record = {
    ...workdayOn(school, employee, day),
    EmployeeAttendanceStatus: Workday.full,
    AttendanceStatus: isArrival ? Attendance.atSchool : Attendance.wentHome,
    NumberAttendance: 1,
    [isArrival ? 'ArrivalTime' : 'DepartureTime']: time,
  };
  written(school).set(employee.EmployeeId + day, record);
  return record;
}

export function workdaysBetween(school: School, employee: Employee, start: Date, end: Date) {
  // Both ends are included. Days without school drop out before any record is read, even if
  // somebody clocked on them.
  return eachDayOfInterval({ start, end })
    .map(dayOf)
    .filter((day) => school.isSchoolDay(day))
    .map((day) => workdayOn(school, employee, day));
}

export function monthTotals(days: readonly WorkdayRecord[]) {
  // Adds up shares, not days: three full days and one half day give 3.5.
  const sum = (...states: number[]) =>
    days
      .filter(({ EmployeeAttendanceStatus: state }) => states.includes(state))
      .reduce((total, { NumberAttendance }) => total + (NumberAttendance ?? 0.5), 0);
  return {
    NumInSchool: sum(Workday.full, Workday.partTime),
    NumAbsent: sum(Workday.onLeave),
    NumAbsentNoPermission: sum(Workday.absent),
  };
}

/** Today nobody of the newer area has clocked in yet. */
const late = new Set(
  accounts.filter(({ newer }) => newer).map(({ userName }) => guid('employee', userName)),
);

function stateOn(school: School, id: string, day: Day): number {
  // The calendar is asked before the draw, so holidays and coming days get no random state. Days
  // compare as text because the year stands first.
  if (!school.isSchoolDay(day)) return Workday.none;
  if (day > school.today) return Workday.future;
  // The ids in late are built as the school builds those of its staff with accounts, otherwise
  // none would match.
  if (day === school.today) return late.has(id) ? Workday.none : Workday.full;
  const chance = draw(id, 'workday', day);
  // Each limit includes those before it: 0.06 is absent, 0.1 part time, 0.16 none, and from 0.17
  // on the day is full.
  if (chance < 0.05) return Workday.onLeave;
  if (chance < 0.07) return Workday.absent;
  if (chance < 0.15) return Workday.partTime;
  return chance < 0.17 ? Workday.none : Workday.full;
}

/** What the day of the staff is called where children have one too. */
function attendanceIn(state: number, isOver: boolean): number {
  if (state === Workday.onLeave) return Attendance.onLeave;
  if (state === Workday.absent) return Attendance.absent;
  // Covers days without school, coming days and days not clocked.
  if (state !== Workday.full && state !== Workday.partTime) return Attendance.none;
  return isOver ? Attendance.wentHome : Attendance.atSchool;
}

function derive(school: School, { EmployeeId }: Employee, day: Day) {
  const state = stateOn(school, EmployeeId, day);
  const isOver = day < school.today;
  const isHalf = state === Workday.partTime;
  const hasCome = isHalf || state === Workday.full;
  // Leave and absence count as a whole day too, which lets monthTotals add them up though nobody
  // came.
  const counts = hasCome || state === Workday.onLeave || state === Workday.absent;
  // The minutes have two digits from 10 to 35, so they need no padding. The hour is part of the
  // draw, which gives arrival and departure minutes of their own.
  const time = (hour: string) => `${day}T${hour}:${between(10, 35, EmployeeId, day, hour)}:00`;
  return {
    State: 0,
    FaceAngleCountSet: 5,
    EmployeeAttendanceStatus: state,
    EmployeeAttendanceId: guid('employee attendance', EmployeeId, day),
    EmployeeId,
    Date: `${day}T00:00:00`,
    AttendanceDate: hasCome ? `${day}T00:00:00` : null,
    ArrivalTime: hasCome ? time('07') : null,
    DepartureTime: hasCome && isOver ? time(isHalf ? '11' : '17') : null,
    AttendanceStatus: attendanceIn(state, isOver),
    NumberAttendance: counts ? (isHalf ? 0.5 : 1) : null,
    AbsenceReason: state === Workday.onLeave ? pick(REASONS, EmployeeId, day) : null,
    AbsenceType: null,
  };
}

const REASONS = ['Nghỉ phép năm', 'Con ốm', 'Đi khám sức khoẻ định kỳ cùng gia đình ở tỉnh xa', ''];
