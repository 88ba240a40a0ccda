/*
 * Checks how requests for leave are listed and answered, by running LeaveDay, StudentLeave and
 * answersTo in a test app with a sample school. A common start signs a user in, loads the day and
 * hands out the school's requests. The tests then change the school's data or make some of its
 * paths fail, act through the classes of the app, and compare what these show with what the school
 * holds. The clock stands still on one day, on which both the list and the possible answers
 * depend.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AbsenceForm } from '#features/attendance/absence/absence-form.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { testApp } from '#test-app.ts';
import {
  Attendance,
  attendanceOn,
  writeAttendance,
} from '../../../sample-school/attendance/attendance-days';
import { LeaveStatus, leaveRequestsOf } from '../../../sample-school/leave/leave-requests';
import { answersTo } from './answer';
import { LeaveDay } from './day/leave-day';
import type { StudentLeaveRequest } from './requests';
import { StudentLeave } from './student/student-leave';

/**
 * A Wednesday; other tests use the Monday and Tuesday before it and the Thursday after.
 */
const TODAY = '2025-10-15';

beforeEach(() => {
  // Only Date is replaced, so timers that the app waits for still run. Without a zone the time is
  // read as local.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${TODAY}T08:00`) });
});
afterEach(() => {
  vi.useRealTimers();
});

async function start(userName: string, children = 150) {
  const started = testApp({ children, now: () => new Date() });
  await started.enter(userName);
  const { app, school } = started;
  // Tests change this array in place and count on the school answering from it.
  const requests = leaveRequestsOf(school.schools[0]);
  const leave = new LeaveDay(app, {});
  await leave.start();
  // Searches anew at each call, so it gives the status that the school holds by then, or undefined
  // for a request that is gone.
  const statusOf = ({ studentLeaveRequestId: id }: StudentLeaveRequest) =>
    requests.find(({ StudentLeaveRequestId }) => StudentLeaveRequestId === id)?.Status;
  const [first] = leave.waiting;
  // The cast hides that nobody may be waiting: a test that uses first needs enough children for at
  // least one such request.
  return { app, school, leave, requests, statusOf, first: first as StudentLeaveRequest };
}

test('all requests of a day are there, however many, those that wait apart', async () => {
  const { leave, requests } = await start('manager', 400);
  // Comparing StartDate alone suffices only as long as the sample's requests that cover this day
  // also begin on it, and none of them is refused, since count leaves those out.
  const today = requests.filter(({ StartDate }) => StartDate.startsWith(TODAY));
  const waiting = today.filter(({ Status }) => Status === LeaveStatus.waiting);
  // Guards the sample itself: with more than 40 requests and twenty to a page, at least three
  // pages have to be read.
  expect(today.length).toBeGreaterThan(40);
  expect([leave.count, leave.waiting.length]).toEqual([today.length, waiting.length]);
  expect(leave.lines.filter((line) => typeof line === 'object' && 'sentOn' in line)).toHaveLength(
    1,
  );
});

test('a day before, as the home shows it, has its own requests', async () => {
  const { app, requests } = await start('manager');
  // The day loaded by start is today, so a second LeaveDay is needed for the day before.
  const leave = new LeaveDay(app, { argumentDate: new Date('2025-10-14T08:00') });
  await leave.start();
  const asked = requests.filter(({ StartDate }) => StartDate.startsWith('2025-10-14'));
  expect([leave.count, leave.waiting]).toEqual([asked.length, []]);
});

// A manager can mark an arrival today but not for tomorrow; media staff can't even today, though
// they may open the request.
test.each([
  ['manager', TODAY, ['arrive', 'openRequest']],
  ['manager', '2025-10-16', ['openRequest']],
  ['media', TODAY, ['openRequest']],
])('what %s can do about a request for %s', async (userName, day, answers) => {
  const { app } = await start(userName);
  expect(answersTo(app, new Date(`${day}T00:00`))).toEqual(answers);
});

test('a child that comes all the same is marked in its own class; its request waits no more', async () => {
  const { leave, school, statusOf, first } = await start('manager');
  // As when another request was answered meanwhile.
  await leave.refresh();
  // From here on the list can't be read, while marking still works. The request can thus be gone
  // only because answer took it out by itself.
  school.faults.add({ path: 'Paging/v2', status: 500 });
  await leave.answer('arrive', first);
  expect(leave.requests.failed).toBe('refreshing');
  expect(leave.waiting.map(({ studentId }) => studentId)).not.toContain(first.studentId);
  // The manager looks at the whole school, so the class sent must come from the child and not from
  // the page.
  const { ClassroomId } = school.schools[0].child(first.studentId);
  expect(school.log.find(({ path }) => path.endsWith('StatusInClass'))?.body).toMatchObject({
    classroomId: ClassroomId,
  });
  // For the school, a child that came has had its request refused.
  expect(statusOf(first)).toBe(LeaveStatus.rejected);
});

test('a request for a child that is at school already is answered, too', async () => {
  const { leave, school, statusOf, first } = await start('manager');
  const child = school.schools[0].child(first.studentId);
  const ArrivalTime = `${TODAY}T07:20:00`;
  const there = { AttendanceStatus: Attendance.atSchool, ArrivalTime };
  // Written after the list was loaded, so the app still takes the child for one that hasn't come.
  writeAttendance(school.schools[0], child, TODAY, there);
  await leave.answer('arrive', first);
  expect([statusOf(first), leave.waiting]).toEqual([
    LeaveStatus.rejected,
    expect.not.arrayContaining([expect.objectContaining({ studentId: first.studentId })]),
  ]);
  // The arrival at 07:20 has to survive, although the clock says 08:00 when the request is
  // answered.
  expect(attendanceOn(school.schools[0], child, TODAY)).toMatchObject(there);
});

test('one that could not be answered still waits', async () => {
  const { leave, school, first } = await start('manager');
  // Here marking fails and reading works: the request must neither be taken out nor be missing
  // from the list read afterwards.
  school.faults.add({ path: 'StatusInClass', status: 500 });
  await leave.answer('arrive', first);
  expect(leave.waiting.map(({ studentId }) => studentId)).toContain(first.studentId);
});

test('a request that the parents take back while it is open is told as such', async () => {
  const { app, leave, requests, first } = await start('newer');
  const form = new AbsenceForm(app, { child: first, date: leave.date });
  // Empties the school's list once the form has been made, so that saving meets a request that no
  // longer exists.
  requests.splice(0);
  expect(await form.save()).toBe(false);
  expect(app.toasts.toast?.text).toContain('Đơn xin nghỉ không còn chờ xác nhận');
});

test("a child's own requests, without refused and unexcused ones, on however many pages", async () => {
  const { app, school, requests } = await start('newer', 60);
  const [child] = school.schools[0].children;
  const [template] = requests;
  if (!child || !template) throw new Error('Nobody asks for leave');
  const { rejected, noPermission, accepted } = LeaveStatus;
  // Numbers 0 to 11 are refused, 12 is without permission and 13 is accepted, so only 'request 13'
  // may show. The twelve refused ones are more than a page of ten holds, so one page can't be
  // enough.
  const statuses = [...Array(12).fill(rejected), noPermission, accepted];
  requests.push(
    ...statuses.map((Status, index) => ({
      ...template,
      StudentLeaveRequestId: `request ${index}`,
      StudentId: child.StudentId,
      Status,
    })),
  );
  const leave = new StudentLeave(app, { studentId: child.StudentId });
  await leave.load();
  // Reads on for as long as the list reports itself ready for another page.
  while (leave.requests.state === 'ready') await leave.requests.more();
  const ids = leave.shown.map(({ studentLeaveRequestId }) => studentLeaveRequestId);
  // The child may have requests from the sample too, so only those added here are compared.
  expect(ids.filter((id) => id.startsWith('request'))).toEqual(['request 13']);
  expect(leave.shown.map(({ status }) => status)).not.toContain(
    AttendanceStatus.absentNoPermission,
  );
});

test('a child who came in spite of a request is marked on its day, in the class one works in', async () => {
  const { app, school, requests } = await start('newer', 60);
  const [first] = school.schools;
  const classroom = first.classrooms.find(({ ClassType }) => ClassType === 2);
  const [child] = first.childrenOf(classroom?.ClassroomId ?? '');
  const [template] = requests;
  if (!classroom || !child || !template) throw new Error('Nobody asks for leave');
  app.session.selectClass(classroom);
  const monday = '2025-10-13';
  // A copy of the child placed in this class, as attendance is written and read for a child in a
  // class.
  const inClass = { ...child, ClassroomId: classroom.ClassroomId };
  const nothing = { AttendanceStatus: Attendance.none, ArrivalTime: null, DepartureTime: null };
  // Clears what the sample may hold for that Monday, or the final check could pass without any
  // answer.
  writeAttendance(first, inClass, monday, nothing);
  const StartDate = `${monday}T00:00:00`;
  const { waiting: Status } = LeaveStatus;
  const { StudentId } = child;
  const StudentLeaveRequestId = 'of Monday';
  const days = { StartDate, EndDate: StartDate };
  // The template fills in the remaining fields; those named after it replace its own.
  requests.unshift({ ...template, StudentLeaveRequestId, StudentId, Status, ...days });

  // Given no class, the constructor takes that of the session now and keeps it, which the change
  // that follows puts to the test.
  const leave = new StudentLeave(app, { studentId: StudentId });
  // A page over this one changes the class meanwhile.
  app.session.selectClass(first.classrooms[0] ?? {});
  await leave.load();
  const request = leave.shown.find(({ status }) => status === AttendanceStatus.notAttend);
  await leave.answer('arrive', request as StudentLeaveRequest);
  // The clock says 15 October, which a request for the 13th doesn't cover. So dateOf falls back on
  // its first day, and the mark belongs to Monday.
  expect(attendanceOn(first, inClass, monday).AttendanceStatus).toBe(Attendance.atSchool);
});
