import { addDays } from 'date-fns';
import { Attendance, attendanceOn } from '../attendance/attendance-days';
import { between, draw, guid, pick } from '../data/chance';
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

/**
 * What parents have asked for: of the children who are not marked yet on the day the school is
 * first asked some wait for an answer, and those on leave that day have one.
 */
export const leaveRequestsOf = perSchool((school) => [...byChild(school).values()]);

const byChild = perSchool((school) => {
  const requests = new Map<string, LeaveRequest>();
  for (const child of school.children) {
    const { AttendanceStatus } = attendanceOn(school, child, school.today);
    const waits = AttendanceStatus === Attendance.none && draw(child.StudentId, 'asks') < 0.15;
    const isAnswered = AttendanceStatus === Attendance.onLeave;
    if (!waits && !isAnswered) continue;
    const status = waits ? LeaveStatus.waiting : LeaveStatus.accepted;
    requests.set(keyOf(child), makeRequest(school, child, status));
  }
  return requests;
});

/** A child's request for this day. Parents ask for leave from the main class. */
export function leaveRequestOn(school: School, child: Child, day: Day): LeaveRequest | undefined {
  const request = byChild(school).get(keyOf(child));
  const covers =
    request && request.StartDate.slice(0, 10) <= day && day <= request.EndDate.slice(0, 10);
  return covers ? request : undefined;
}

function keyOf({ StudentId, ClassroomId }: Child): string {
  return `${StudentId} ${ClassroomId}`;
}

function makeRequest(school: School, { StudentId, Family }: Child, status: number) {
  const { today } = school;
  const lastDay = dayOf(addDays(dateOf(today), pick([0, 0, 0, 1, 2], StudentId, 'days')));
  const minute = between(10, 59, StudentId, 'sent');
  return {
    StudentLeaveRequestId: guid('leave request', StudentId, today),
    StudentId,
    Status: status,
    StartDate: `${today}T00:00:00`,
    EndDate: `${lastDay}T00:00:00`,
    Reason: pick(REASONS, StudentId, today),
    Created: `${today}T06:${minute}:00`,
    RelationshipName: pick(Family, StudentId, 'asks').RelationshipName,
    /** Who has answered, and when. */
    EmployeeId: null as string | null,
    ApproveDate: null as string | null,
  };
}
