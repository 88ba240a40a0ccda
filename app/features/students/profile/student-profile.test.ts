/*
 * Drives StudentProfilePage against a made-up school, without drawing anything. The tests cover
 * how the parts of a record load and fail, what carries over between children, when a child is
 * read again, and which tabs and classes are offered. Faults added to the school make chosen
 * requests fail or answer with a given body.
 */
import { subMonths } from 'date-fns';
import { expect, test, vi } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { EClassType } from '#session/records.ts';
import { fetchClassStudents } from '#session/students.ts';
import { testApp } from '#test-app.ts';
import { conversationsOf } from '../../../../sample-school/messages/conversations';
import type { Section } from '../areas';
import { StudentProfilePage } from './student-profile';

/**
 * Signs in as the given user and loads the first class of the first school. `open` then starts a
 * page on the child at an index, with the whole list to step through.
 */
async function start(userName: string) {
  const { app, school, enter } = testApp({ children: 50 });
  await enter(userName);
  const [first] = school.schools;
  const classroomId = first.classrooms[0]?.ClassroomId ?? '';
  const list = await fetchClassStudents(app.service, classroomId);
  const open = (index: number) => {
    // Beyond the end the slice is empty, and the error below tells so at once.
    const [argumentStudent] = list.slice(index);
    if (!argumentStudent) throw new Error('No child');
    const page = new StudentProfilePage(app, { argumentStudent, argumentStudentList: list });
    page.start();
    return page;
  };
  return { app, school, first, list, open };
}

test('each part of a record is read and fails by itself', async () => {
  const { school, first, list, open } = await start('newer');
  // Fails once only, so the refresh at the end of the test can succeed.
  school.faults.add({ path: 'StudentNotes', times: 1, status: 500 });
  const page = open(0);
  const sections: Section[] = ['class', 'note', 'attendance', 'medicine', 'message', 'evaluate'];
  // Showing a section is what starts its read. 'contact' is left out because it needs nothing but
  // the profile.
  for (const section of sections) page.show(section);
  const record = page.current;
  if (!record) throw new Error('No record');
  const { profile, classes, notes, attendance, medicine, messages, comments } = record;
  const others = [profile, classes, attendance.days, medicine.loaded, messages, comments];
  await vi.waitFor(() => expect([...others, notes].some(({ loading }) => loading)).toBe(false));
  expect(others.map(({ failed }) => failed)).toEqual(others.map(() => undefined));
  expect(notes.state).toBe('error');
  expect(record.child).toMatchObject({ address: first.child(list[0]?.studentId ?? '').Address });
  // Refreshing covers all parts, the failed one included, which is how the notes recover.
  await record.refresh();
  expect(notes.state).toBe('end');
});

test('the next child has nothing of the one before, but the same tab and months', async () => {
  const { app, list, open } = await start('newer');
  const read = vi.spyOn(app.service, 'get');
  const page = open(0);
  page.show('attendance');
  // Kept to compare with: the next child must have a loader of its own, or it would show the
  // attendance of this one.
  const before = page.current;
  await vi.waitFor(() => expect(before?.attendance.days.state).toBe('end'));
  page.showMonth(new Date(2026, 0, 1));
  page.steps.next();
  expect(page.current?.child.studentId).toBe(list[1]?.studentId);
  expect(page.current?.attendance.days).not.toBe(before?.attendance.days);
  await vi.waitFor(() => expect(page.current?.attendance.days.state).toBe('end'));
  expect([page.section, page.month.getMonth()]).toEqual(['attendance', 0]);

  const next = page.current;
  page.show('medicine');
  page.steps.next();
  page.steps.previous();
  // The page has stepped away and back, so this also proves that it returned to the same record:
  // the new month arrives in the one kept as `next`.
  page.showMedicineMonth(new Date(2026, 2, 1));
  expect(next?.medicine.month.getMonth()).toBe(2);
  page.steps.next();
  expect(page.current?.medicine.month.getMonth()).toBe(2);
  // The months of attendance and medicine are separate; moving one to March leaves the other in
  // January.
  expect(page.month.getMonth()).toBe(0);
  // This child's turn came twice, yet one request path ends in its id: a record read less than
  // STALE_AFTER ago isn't read again.
  const ofNext = read.mock.calls.filter(([, path]) => path.endsWith(`${list[1]?.studentId}`));
  expect(ofNext).toHaveLength(1);
});

test('what parents write while another child shows is there when its turn comes', async () => {
  const { first, list, open } = await start('newer');
  const page = open(0);
  page.show('message');
  const shown = async () => {
    await vi.waitFor(() => expect(page.current?.messages.loading).toBe(false));
    return page.current?.messages.rows[0]?.MessageContent;
  };
  await shown();
  page.steps.next();
  conversationsOf(first).parentWrites(first.child(list[0]?.studentId ?? ''), 'Con bị sốt');
  // Called while the second child shows, and the first one's messages must still be up to date on
  // return.
  await page.refresh();
  page.steps.previous();
  expect(await shown()).toBe('Con bị sốt');
  page.steps.next();
  conversationsOf(first).parentWrites(first.child(list[0]?.studentId ?? ''), 'Con đỡ rồi');
  // Eleven seconds is just past the ten of STALE_AFTER, so stepping back reads again. Only Date is
  // faked; the timers that `waitFor` polls with go on.
  vi.useFakeTimers({ now: Date.now() + 11_000, toFake: ['Date'] });
  page.steps.previous();
  vi.useRealTimers();
  // The rows from before stay while the refresh is under way, and the new message takes the top
  // when it has arrived.
  expect(page.current?.messages.rows[0]?.MessageContent).toBe('Con bị sốt');
  expect(await shown()).toBe('Con đỡ rồi');
});

test('an extra class has three tabs', async () => {
  const { app, open } = await start('newer');
  expect(open(0).sections).toHaveLength(7);
  const extra = app.session.classes.find(({ ClassType }) => ClassType === EClassType.subClass);
  if (!extra) throw new Error('No extra class');
  // The page is opened anew after the class is selected, as the tabs depend on it.
  app.session.selectClass(extra);
  expect(open(0).sections).toEqual(['contact', 'class', 'attendance']);
});

test('a manager sees the attendance in the class of the child that was chosen', async () => {
  const { app, school, open } = await start('manager');
  // The list of classes fails once, which must show as a failure of the attendance, as the class
  // comes from that list.
  school.faults.add({ path: '/Classrooms', times: 1, status: 500 });
  const page = open(0);
  // Whole, whatever day it is today.
  page.showMonth(subMonths(new Date(), 1));
  page.show('attendance');
  const attendance = page.current?.attendance;
  if (!attendance) throw new Error('No attendance');
  await vi.waitFor(() => expect(attendance.hasFailed).toBe(true));
  await attendance.refresh();
  expect(attendance.classroom?.ClassName).toBe('Mầm 1');
  expect(attendance.records.length).toBeGreaterThan(0);

  const extra = attendance.classrooms.value?.find(
    ({ ClassType }) => ClassType === EClassType.subClass,
  );
  const day = { AttendanceDate: '2025-10-01', AttendanceStatus: AttendanceStatus.goneHome };
  // A fault with a body and no status replaces the answer, so the single day below can have come
  // from this request alone.
  school.faults.add({ path: 'ByMonth', body: { AttendanceDetails: [day] } });
  // Not awaited yet: the choice waits for the layer it opens, and closing that layer with an id is
  // the answer. Awaiting here would never end.
  const chosen = attendance.chooseClass();
  app.layers.top?.close(extra?.ClassroomId);
  await chosen;
  expect(attendance.classroom).toBe(extra);
  expect(attendance.records.map(({ status }) => status)).toEqual([AttendanceStatus.goneHome]);
});
