import { addDays, subDays } from 'date-fns';
import { Attendance, attendanceOn } from '../attendance/attendance-days';
import { between, draw, guid, pick } from '../data/chance';
import { MAIN_CLASS } from '../data/classes';
import { type Day, dateOf, dayOf } from '../data/days';
import type { Child } from '../data/people';
import { perSchool, type School } from '../school';

export const LeaveStatus = { waiting: 1, accepted: 2, rejected: 3, noPermission: 4 } as const;

const REASONS = [
  'Con bị sốt, gia đình xin cho con nghỉ',
  'Gia đình cho con về quê thăm ông bà',
  'Con có lịch khám bệnh',
  'Nhà có việc, xin phép cô cho con nghỉ',
];

export type LeaveRequest = ReturnType<typeof makeRequest>;

/** How far back there is a request for each absence, in days. */
const BACK = 30;

/**
 * What parents have asked for: of the children who are not marked yet on the day the school is
 * first asked some wait for an answer, and those who are or were absent have one.
 */
export const leaveRequestsOf = perSchool((school) => [...byChild(school).values()].flat());

const byChild = perSchool((school) => {
  const requests = new Map<string, LeaveRequest[]>();
  const days = Array.from({ length: BACK }, (_, back) =>
    dayOf(subDays(dateOf(school.today), back)),
  );
  for (const child of school.children) {
    const ofChild = days.flatMap((day) => requestFor(school, child, day) ?? []);
    requests.set(keyOf(child), ofChild);
  }
  return requests;
});

/** Who is expected today and would rather stay at home: somebody in each class. */
const asking = perSchool((school) => {
  const isExpected = (child: Child) =>
    attendanceOn(school, child, school.today).AttendanceStatus === Attendance.none;
  const ids = school.classrooms
    .filter(({ ClassType }) => ClassType === MAIN_CLASS)
    .flatMap(({ ClassroomId }) => {
      const expected = school.childrenOf(ClassroomId).filter(isExpected);
      const some = expected.filter(({ StudentId }) => draw(StudentId, 'asks') < 0.15);
      return some.length > 0 ? some : expected.slice(-1);
    })
    .map(({ StudentId }) => StudentId);
  return new Set(ids);
});

function requestFor(school: School, child: Child, day: Day): LeaveRequest | undefined {
  const { AttendanceStatus } = attendanceOn(school, child, day);
  const { waiting, accepted, noPermission } = LeaveStatus;
  if (AttendanceStatus === Attendance.onLeave) return makeRequest(school, child, day, accepted);
  if (day !== school.today) {
    const isUnexcused = AttendanceStatus === Attendance.absent;
    return isUnexcused ? makeRequest(school, child, day, noPermission) : undefined;
  }
  return asking(school).has(child.StudentId) ? makeRequest(school, child, day, waiting) : undefined;
}

/** A child's request for this day. Parents ask for leave from the main class. */
export function leaveRequestOn(school: School, child: Child, day: Day): LeaveRequest | undefined {
  return byChild(school)
    .get(keyOf(child))
    ?.find((request) => covers(request, day));
}

export function covers({ StartDate, EndDate }: LeaveRequest, day: Day): boolean {
  return StartDate.slice(0, 10) <= day && day <= EndDate.slice(0, 10);
}

function keyOf({ StudentId, ClassroomId }: Child): string {
  return `${StudentId} ${ClassroomId}`;
}

function makeRequest({ today }: School, { StudentId, Family }: Child, day: Day, status: number) {
  const longer = day === today ? pick([0, 0, 0, 1, 2], StudentId, 'days') : 0;
  const lastDay = dayOf(addDays(dateOf(day), longer));
  const minute = between(10, 59, StudentId, 'sent');
  return {
    StudentLeaveRequestId: guid('leave request', StudentId, day),
    StudentId,
    Status: status,
    StartDate: `${day}T00:00:00`,
    EndDate: `${lastDay}T00:00:00`,
    Reason: pick(REASONS, StudentId, day),
    // The evening before: whenever the school is asked, it has been sent.
    Created: `${dayOf(subDays(dateOf(day), 1))}T20:${minute}:00`,
    RelationshipName: pick(Family, StudentId, 'asks').RelationshipName,
    /** Who has answered, and when. */
    EmployeeId: null as string | null,
    ApproveDate: null as string | null,
  };
}
