/*
 * Lists requests for leave, for a day or for a single child, without changing them. `requestsOn`
 * picks those of a day and pairs each with its child; the dashboard and the paged list share it,
 * so they agree for the same day and class. `requestRecord` then joins a request with its child
 * and with the employee who answered it.
 */
import { integer, literal, number, optional, pipe, strictObject, string } from 'valibot';
import { Role } from '../account/accounts';
import type { Child } from '../data/people';
import { type School, WHOLE_SCHOOL } from '../school';
import { bodyOf, endpoints, moment, pageOf, paging, queryOf } from '../service/endpoints';
import { covers, type LeaveRequest, LeaveStatus, leaveRequestsOf } from './leave-requests';

/** Parents' requests for leave. They are answered with the attendance. */
export const leave = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/StudentLeaveRequests';

leave.get(`${PATH}/Dashboard/v2`, (c) => {
  const { school } = c.var;
  const query = strictObject({ filterDate: moment, classroomId: string() });
  const { filterDate, classroomId } = queryOf(c, query);
  // An empty text would not trigger the default of `requestsOn`, but `undefined` does, and that
  // means the whole school.
  const requests = requestsOn(school, filterDate, classroomId || undefined);
  return c.json({
    RequestTotal: requests.length,
    RequestNotConfirm: requests.filter(({ request }) => request.Status === LeaveStatus.waiting)
      .length,
    StudentRequestAvatar: requests.map(({ child }) => child.StudentAvatar).slice(0, 5),
    StudentRequest: requests.map(({ child: { StudentId } }) => ({ StudentId })),
  });
});

leave.post(`${PATH}/Paging/v2`, async (c) => {
  const { school } = c.var;
  const skip = pipe(number(), integer());
  const Query = strictObject({
    classroomId: optional(string()),
    selectedDate: optional(moment),
    skip,
    take: literal(20),
  });
  // Without a date the school's today counts; without a class the default of `requestsOn` applies.
  const { classroomId, selectedDate = school.today, ...page } = await bodyOf(c, Query);
  const requests = requestsOn(school, selectedDate, classroomId);
  return c.json(
    pageOf(requests, page).map(({ child, request }) => requestRecord(school, child, request)),
  );
});

leave.get(`${PATH}/Student`, (c) => {
  const { school } = c.var;
  const { studentId, ...page } = queryOf(c, strictObject({ studentId: string(), ...paging }));
  // Looked up first, so that an unknown id is refused instead of giving an empty page.
  const child = school.child(studentId);
  // Rejected requests stay in a child's own list, whereas `requestsOn` leaves them out.
  const requests = leaveRequestsOf(school).filter((one) => one.StudentId === studentId);
  return c.json(pageOf(requests, page).map((request) => requestRecord(school, child, request)));
});

/** Those for a day, but for children who came all the same. */
function requestsOn(school: School, day: string, classroomId = WHOLE_SCHOOL.ClassroomId) {
  const children = new Map(
    school.childrenOf(classroomId).map((child) => [child.StudentId, child] as const),
  );
  return leaveRequestsOf(school).flatMap((request) => {
    const child = children.get(request.StudentId);
    // First and last day both count: a request from 3 to 5 May is found on each of the three days.
    const counts = covers(request, day) && request.Status !== LeaveStatus.rejected;
    return child && counts ? { child, request } : [];
  });
}

function requestRecord(school: School, child: Child, request: LeaveRequest) {
  const isAnswered = request.Status !== LeaveStatus.waiting;
  // A recorded `EmployeeId` decides. Without one, the first teacher assigned to the child's class
  // passes for whoever answered.
  const answers = ({ EmployeeId, Role: role, ClassroomTeachingAssignment }: School['staff'][0]) =>
    request.EmployeeId
      ? EmployeeId === request.EmployeeId
      : role.DictionaryKey === Role.teacher &&
        ClassroomTeachingAssignment.some(({ ClassroomId }) => ClassroomId === child.ClassroomId);
  const employee = isAnswered ? school.staff.find(answers) : undefined;
  const { StudentId, FullName, NickName, StudentAvatar, Gender, ClassroomId, ClassName } = child;
  // Later keys win, so `EmployeeId` and `ApproveDate` here replace those of the request. Without
  // an employee, as while a request is waiting, they are null. An answer without a recorded time
  // is dated 07:45 on the first day of leave.
  return {
    ...request,
    ...{ StudentId, FullName, NickName, StudentAvatar, Gender, ClassroomId, ClassName },
    IsCancel: false,
    EmployeeId: employee?.EmployeeId ?? null,
    TeacherFullName: employee?.FullName ?? null,
    TeacherGender: employee?.Gender ?? null,
    TeacherAvatar: employee?.EmployeeAvatar ?? null,
    ApproveDate: employee
      ? (request.ApproveDate ?? `${request.StartDate.slice(0, 10)}T07:45:00`)
      : null,
  };
}
