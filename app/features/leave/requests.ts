import { pipe, transform } from 'valibot';
import { AttendanceStatus, LeaveRequestStatus } from '#features/attendance/records.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { TIME_WITH_MINUTE_TWICE } from '#service/date-forms.ts';
import { int, pageOf, personName, record, type Schema, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { studentFields, studentSummary } from '#session/students.ts';
import type { Page } from '#state/paged-list.ts';
import { formatDate, readServerTime } from '#text/dates.ts';

const PATH = 'teacher-mobile/StudentLeaveRequests';

/** What a request makes of the child's days. */
const attendanceOf: Record<number, AttendanceStatus> = {
  [LeaveRequestStatus.waiting]: AttendanceStatus.notAttend,
  [LeaveRequestStatus.accepted]: AttendanceStatus.absent,
  [LeaveRequestStatus.noPermission]: AttendanceStatus.absentNoPermission,
};

/** A child whose parents ask for leave; as in the lists of attendance, which answer such requests. */
export interface StudentLeaveRequest extends StudentAttendanceRow {
  studentLeaveRequestId: string;
  /** The child came all the same, or the request has a state that this app doesn't know. */
  isRejected: boolean;
}

const StudentLeaveRequest: Schema<StudentLeaveRequest> = pipe(
  record({
    ...studentFields,
    StudentLeaveRequestId: text,
    Status: int,
    StartDate: text,
    EndDate: text,
    Reason: text,
    Created: text,
    RelationshipName: text,
    ApproveDate: text,
    TeacherGender: int,
    TeacherFullName: personName,
    TeacherAvatar: text,
  }),
  transform((reply) => ({
    ...studentSummary(reply),
    studentLeaveRequestId: reply.StudentLeaveRequestId ?? '',
    status: attendanceOf[reply.Status ?? 0] ?? AttendanceStatus.notAttend,
    isRejected: !((reply.Status ?? 0) in attendanceOf),
    relationshipName: reply.RelationshipName,
    sendDate: readServerTime(reply.Created),
    startDate: readServerTime(reply.StartDate),
    endDate: readServerTime(reply.EndDate),
    absenceReason: reply.Reason,
    approveBy: reply.TeacherFullName,
    // Among requests for leave, somebody whose gender isn't known is called "Cô".
    approveGender: reply.TeacherGender ?? 0,
    approveDate: readServerTime(reply.ApproveDate),
    approveAvatar: reply.TeacherAvatar,
  })),
);

const AT_ONCE = 20;

/** All requests of a class, or of the school, that cover a day. The service gives twenty at a time. */
export async function fetchLeaveRequests(
  service: Service,
  { classroomId, date }: { classroomId: string; date: Date },
  signal?: AbortSignal,
): Promise<StudentLeaveRequest[]> {
  const requests = new Map<string, StudentLeaveRequest>();
  const selectedDate = formatDate(date, TIME_WITH_MINUTE_TWICE);
  for (let skip = 0; ; skip += AT_ONCE) {
    const body = { classroomId, selectedDate, skip, take: AT_ONCE };
    const reply = pageOf(StudentLeaveRequest);
    const page = await service.ask('business', `${PATH}/Paging/v2`, { body, reply, signal });
    const before = requests.size;
    for (const one of page) requests.set(one.studentLeaveRequestId, one);
    if (page.length < AT_ONCE || requests.size === before) break;
  }
  requests.delete('');
  return [...requests.values()];
}

/** Those of one child, the newest first. */
export function fetchStudentLeaveRequests(
  service: Service,
  studentId: string,
  { skip, take }: Page,
  signal?: AbortSignal,
): Promise<StudentLeaveRequest[]> {
  const options = { query: { studentId, skip, take }, reply: pageOf(StudentLeaveRequest), signal };
  return service.get('business', `${PATH}/Student`, options);
}
