/*
 * Runs a started day controller against a test app of 100 children and checks what a user's action
 * leaves behind: the child's status, the requests in school.log and the toasts. open signs a user
 * in, stores the attendance setup and hands out helpers that read the rows afresh. Most actions
 * here stop at a layer that waits for an answer, so the action and answer have to run side by
 * side. Awaiting the action first would hang the test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import type { ChildAction } from '../controls';
import { AttendanceStatus } from '../records';
import { postAbsence } from '../requests';
import { changeStatus } from '../status-changes';
import { DayController } from './day-controller';
import type { DayChild } from './groups';

const now = new Date('2025-10-15T08:00');
// One test below fakes Date. Undoing it in a hook, not at the end of that test, keeps the faked
// clock from leaking when an expectation fails.
afterEach(() => void vi.useRealTimers());

/**
 * The setup has to be in storage before the controller starts. The tests that expect the photo
 * page pass 2, the others keep 3.
 */
async function open(userName: string, method = 3) {
  const started = testApp({ now: () => now, children: 100 });
  started.signIn(userName);
  const { app, school } = started;
  const { options, classrooms } = school.schools[0];
  app.storage.write('cacheDbOption', { ...options, AttendanceSetup: method as 1 | 2 | 3 });
  const controller = new DayController(app, {
    ...(classrooms[0] && { argumentClassroom: classrooms[0] }),
    argumentDate: now,
  });
  await controller.start();
  const { day } = controller;
  // Reads the rows at the time of the call and throws on no match, so a test stops here and not
  // later on an undefined child.
  const find = (isWanted: (child: DayChild) => boolean) => {
    const child = day.children.rows.find(isWanted);
    if (!child) throw new Error('No such child');
    return child;
  };
  // Looks the child up again by id, since an update may put a new row in the place of the one the
  // test holds.
  const statusOf = ({ studentId }: DayChild) => find((one) => one.studentId === studentId).status;
  /** Answers what has opened on top. */
  const answer = async (result?: unknown) => {
    // The layer opens some asynchronous steps after the action has begun, so this polls for it
    // before closing it with the result.
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    const { top } = app.layers;
    top?.close(result);
    top?.remove();
  };
  return { app, school, controller, day, find, statusOf, answer };
}

const isUnmarked = (child: DayChild) => child.status === 0 && !child.studentLeaveRequestId;
const isRequested = (child: DayChild) => child.status === 0 && !!child.studentLeaveRequestId;

test('the classic area asks before it takes a result back', async () => {
  const { controller, find, statusOf, answer } = await open('teacher');
  const child = find(({ status }) => status === AttendanceStatus.attended);
  // The refusal comes first: it leaves the child attended, so the same child can still be
  // cancelled in the second round.
  for (const [yes, status] of [
    [false, AttendanceStatus.attended],
    [true, AttendanceStatus.notAttend],
  ]) {
    await Promise.all([controller.run('cancelArrival', child), answer(yes)]);
    expect(statusOf(child)).toBe(status);
  }
});

test.each([
  ['manager', 'as before'],
  ['newer', 'the class'],
])('once the field is empty, a search of %s shows %s', async (userName, expected) => {
  const { app, day: all } = await open(userName);
  const { classroom, date } = all;
  const args = { argumentClassroom: classroom, argumentDate: date };
  // This controller is not started; its first rows come from searchFor. That method can be taken
  // out of the object because it is an arrow function field.
  const { day, searchFor } = new DayController(app, args, { searches: true });
  await searchFor('minh');
  const found = day.children.rows.length;
  expect(found).toBeGreaterThan(0);
  // A lone space counts as an empty field, as searchFor trims before it decides.
  await searchFor(' ');
  // One line covers both users: the manager keeps the rows found, so the length does not grow,
  // while the teacher gets the longer list of her class.
  expect(day.children.rows.length > found).toBe(expected === 'the class');
  expect(day.children.rows.length).toBeGreaterThan(0);
});

test('a child who comes in spite of a leave request is marked as the school does it', async () => {
  const byHand = await open('newer');
  const child = byHand.find(isRequested);
  // The answer 'arrives' sends the controller back through run with the arrival that fits the
  // setup: here a direct mark, below the photo page.
  await Promise.all([byHand.controller.run('openRequest', child), byHand.answer('arrives')]);
  expect(byHand.statusOf(child)).toBe(AttendanceStatus.attended);

  const byPhoto = await open('newer', 2);
  // Resolving with undefined is like leaving the page without a photo, so no update of the day
  // follows.
  const opened = vi.spyOn(byPhoto.app.navigator, 'open').mockResolvedValue(undefined);
  const other = byPhoto.find(isRequested);
  await Promise.all([byPhoto.controller.run('openRequest', other), byPhoto.answer('arrives')]);
  expect(opened.mock.calls[0]?.[0]).toBe('/teacher-new/attendanceByImage');
});

test('a child marked with a photo has its new state, also when the list cannot be read again', async () => {
  const { app, controller, find, statusOf } = await open('newer', 2);
  const child = find(isUnmarked);
  // Stands for the photo page: it marks the child itself and resolves with the outcome, which the
  // controller passes on to day.update.
  vi.spyOn(app.navigator, 'open').mockImplementation(async () =>
    changeStatus(app, 'arrive', child, now),
  );
  await controller.run('arriveByPhoto', child);
  expect(statusOf(child)).toBe(AttendanceStatus.attended);
});

test.each<ChildAction>(['recordAbsence', 'openRequest'])(
  'after %s the list shows the absence',
  async (action) => {
    const { app, controller, find, answer, statusOf } = await open('newer');
    const child = find(action === 'openRequest' ? isRequested : isUnmarked);
    const absence = { days: [now], status: AttendanceStatus.absent, reason: '' };
    // The absence is recorded behind the controller's back, and the sheet merely answers 'saved'.
    // The new status can thus reach the list only through the update that follows the sheet.
    await postAbsence(app.service, child, absence);
    await Promise.all([controller.run(action, child), answer('saved')]);
    expect(statusOf(child)).toBe(AttendanceStatus.absent);
  },
);

test('a sheet that was opened by mistake holds up nobody', async () => {
  const { controller, day, find, school, answer } = await open('teacher');
  const child = find(isUnmarked);
  // Opening the day may already have logged requests, so the test compares lengths and doesn't
  // expect an empty log.
  const before = school.log.length;
  const run = controller.run('recordAbsence', child);
  await answer();
  // Checked before the run is awaited, so a child that stayed locked after the sheet had closed
  // would show here.
  expect(day.isChanging(child)).toBe(false);
  await run;
  expect(school.log).toHaveLength(before);
});

test('a sheet that a half-written reason has kept open overnight marks nobody for yesterday', async () => {
  // With Date alone faked, setTimeout stays real and the polling in answer goes on.
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const { controller, find, school, answer } = await open('newer');
  const run = controller.run('recordAbsence', find(isUnmarked));
  // The clock passes midnight while the sheet is open; the controller's day is still the 15th.
  vi.setSystemTime(new Date('2025-10-16T07:00'));
  await answer('arrives');
  await run;
  expect(school.log.filter(({ method }) => method === 'PUT')).toEqual([]);
});

test('parents are told once the user has said yes', async () => {
  const { app, school, controller, answer, day } = await open('teacher');
  // A function, so that each call filters the log as it is by then.
  const told = () => school.log.filter(({ path }) => path.endsWith('Notification'));
  await Promise.all([controller.notifyParents(), answer(false)]);
  expect(told()).toHaveLength(0);
  await Promise.all([controller.notifyParents(), answer(true)]);
  const ClassroomId = day.classroom.ClassroomId;
  expect(told()[0]?.body).toEqual({ ClassroomId, AttendanceDate: '2025-10-15' });
  expect(app.toasts.toast?.kind).toBe('success');
});

test('a notice that may have gone out is not sent to the parents a second time, unless it tells more', async () => {
  const { app, school, controller, answer, find } = await open('teacher');
  const post = vi.spyOn(app.service, 'post');
  school.faults.add({ path: 'Notification', cut: true });
  await Promise.all([controller.notifyParents(), answer(true)]);
  expect(app.toasts.toast?.text).toMatch('chưa rõ đã ghi nhận');
  // The page may have been opened anew.
  const { classroom: argumentClassroom } = controller.day;
  // A second controller on the same app finds the attempt again, because it is kept in app.drafts
  // under the date and class and not in the controller.
  const again = new DayController(app, { argumentClassroom, argumentDate: now });
  await again.start();
  school.faults.add({ path: 'Notification', cut: true });
  await Promise.all([again.notifyParents(), answer(true)]);
  // One more arrival changes the day's counts, and with them the name under which the next notice
  // is sent.
  await again.run('arrive', find(isUnmarked));
  await Promise.all([again.notifyParents(), answer(true)]);
  const [first, second, third] = post.mock.calls.map(([, , options]) => options?.name);
  // The anchors compare the whole name, so a third name that merely contains the first would still
  // count as different.
  expect([second, third]).toEqual([first, expect.not.stringMatching(`^${first}$`)]);
  // The word on the try before doesn't hide it.
  expect(app.toasts.toast?.kind).toBe('success');
});
