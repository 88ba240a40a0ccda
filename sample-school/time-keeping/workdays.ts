import { eachDayOfInterval } from 'date-fns';
import { accounts } from '../account/accounts';
import { Attendance } from '../attendance/attendance-days';
import { between, draw, guid, pick } from '../data/chance';
import { type Day, dayOf } from '../data/days';
import type { Employee } from '../data/people';
import { perSchool, type School } from '../school';

/** How a day counts in the month. */
const Workday = { none: 0, full: 1, partTime: 2, onLeave: 3, absent: 4, future: 5 } as const;

type WorkdayRecord = ReturnType<typeof derive>;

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
  const record = {
    ...workdayOn(school, employee, day),
    EmployeeAttendanceStatus: Workday.full as number,
    AttendanceStatus: (isArrival ? Attendance.atSchool : Attendance.wentHome) as number,
    NumberAttendance: 1,
    [isArrival ? 'ArrivalTime' : 'DepartureTime']: time,
  };
  written(school).set(employee.EmployeeId + day, record);
  return record;
}

export function workdaysBetween(school: School, employee: Employee, start: Date, end: Date) {
  return eachDayOfInterval({ start, end })
    .map(dayOf)
    .filter((day) => school.isSchoolDay(day))
    .map((day) => workdayOn(school, employee, day));
}

export function monthTotals(days: readonly WorkdayRecord[]) {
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
  accounts.filter(({ newer }) => newer).map((one) => guid('employee', one.userName)),
);

function derive(school: School, { EmployeeId }: Employee, day: Day) {
  const chance = draw(EmployeeId, 'workday', day);
  const isToday = day === school.today;
  const state = !school.isSchoolDay(day)
    ? Workday.none
    : day > school.today
      ? Workday.future
      : isToday
        ? late.has(EmployeeId)
          ? Workday.none
          : Workday.full
        : pastState(chance);
  const hasCome = state === Workday.full || state === Workday.partTime;
  const time = (hour: string) => `${day}T${hour}:${between(10, 35, EmployeeId, day, hour)}:00`;
  const leaves = state === Workday.partTime ? '11' : '17';
  const status = {
    [Workday.onLeave]: Attendance.onLeave,
    [Workday.absent]: Attendance.absent,
  } as Record<number, number>;
  return {
    State: 0,
    FaceAngleCountSet: 5,
    EmployeeAttendanceStatus: state as number,
    EmployeeAttendanceId: guid('employee attendance', EmployeeId, day),
    EmployeeId,
    Date: `${day}T00:00:00`,
    AttendanceDate: hasCome ? `${day}T00:00:00` : null,
    ArrivalTime: hasCome ? time('07') : null,
    DepartureTime: hasCome && !isToday ? time(leaves) : null,
    AttendanceStatus: hasCome
      ? isToday
        ? (Attendance.atSchool as number)
        : (Attendance.wentHome as number)
      : (status[state] ?? 0),
    NumberAttendance: state === Workday.partTime ? 0.5 : hasCome || status[state] ? 1 : null,
    AbsenceReason: state === Workday.onLeave ? pick(REASONS, EmployeeId, day) : null,
    AbsenceType: null,
  };
}

const REASONS = ['Nghỉ phép năm', 'Con ốm', 'Đi khám sức khoẻ định kỳ cùng gia đình ở tỉnh xa', ''];

function pastState(chance: number) {
  if (chance < 0.05) return Workday.onLeave;
  if (chance < 0.07) return Workday.absent;
  if (chance < 0.15) return Workday.partTime;
  return chance < 0.17 ? Workday.none : Workday.full;
}
