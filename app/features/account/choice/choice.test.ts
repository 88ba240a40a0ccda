/*
 * Runs the choices of class and school against a made-up school and host that testApp gives, and
 * reads the outcome from the session, the navigator, the toasts and the recorded host calls.
 * signedIn enters as one user, and onThirdTab opens the home and moves off its first tab, so that
 * a test can see whether a change of class leads back there. The choices are made directly with a
 * stub page, so nothing here draws them.
 */
import { expect, test, vi } from 'vitest';
import type { App } from '#app.ts';
import { openTapped } from '#features/notifications/open-notification.ts';
import type { TabShell } from '#shell/tab-shell.tsx';
import { testApp } from '#test-app.ts';
import { ClassChoice } from './class-choice';
import { SchoolChoice } from './school-choice';

const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };

async function signedIn(userName: string) {
  const test = testApp();
  await test.enter(userName);
  return test;
}

test('another class becomes the current one everywhere; a tap on the current one does nothing', async () => {
  const { app, calls } = await signedIn('newer');
  const choice = new ClassChoice(app, page);
  expect(choice.options.map(({ label, group }) => [group, label])).toEqual([
    ['Lớp chính', 'Lớp Mầm 1'],
    ['Lớp chính', 'Lớp Chồi 1'],
    ['Lớp năng khiếu', 'Lớp Tiếng Anh'],
  ]);
  // Entering has made host calls of its own; emptied here, the list holds only what choosing
  // causes.
  calls.length = 0;
  choice.choose(choice.selected ?? '');
  expect(calls).toEqual([]);

  choice.choose(choice.options[1]?.value ?? '');
  expect(app.session.classroom.ClassName).toBe('Chồi 1');
  expect(calls[0]).toMatchObject({
    method: 'selectedClassAssignment',
    values: [{ ClassName: 'Chồi 1', IsSelected: true }],
  });
});

test('a class that she was given just now can be chosen; on a dead line the others can', async () => {
  const { app, school } = await signedIn('newer');
  const [{ staff, classrooms }] = school.schools;
  const teacher = staff.find(({ EmployeeId }) => EmployeeId === app.session.teacher.EmployeeId);
  // The service knows four classes from now on, while the session still holds the three read at
  // sign-in.
  teacher?.ClassroomTeachingAssignment.push(...classrooms.slice(-1));
  const choice = new ClassChoice(app, page);
  school.faults.add({ path: 'TeacherInfo', silent: true });
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // Not awaited yet: the silent request never answers, so start() settles only once the faked
  // clock has moved on.
  const opened = choice.start();
  await vi.advanceTimersByTimeAsync(5000);
  await opened;
  vi.useRealTimers();
  // Five seconds is also LONGEST_READING in App.waitFor. After it the cover is gone and the three
  // known classes can still be chosen.
  expect([choice.options.length, app.cover.visible]).toEqual([3, false]);
  // The fault has served its one request, so this reading gets through and brings the fourth
  // class.
  await choice.start();
  expect(choice.options).toHaveLength(4);
});

/** The third tab of the teacher's home shows. */
async function onThirdTab({ navigator, home }: App) {
  void navigator.open(home);
  // Opening isn't awaited; the shell counts as ready once its first tab has a controller.
  const shell = await vi.waitFor(() => {
    const opened = navigator.pages[0]?.controller as TabShell | undefined;
    expect(opened?.pages[0]?.controller).toBeDefined();
    return opened as TabShell;
  });
  // Tabs count from 0, so 2 is the third.
  shell.select(2);
  await vi.waitFor(() => expect(shell.pages[2]?.controller).toBeDefined());
  return shell;
}

test('another class is read once, and its home shows', async () => {
  const { app } = await signedIn('newer');
  const shell = await onThirdTab(app);
  void app.navigator.open('/classSelection');
  // Spied on only after the home has loaded, so that just the requests caused by the new class are
  // counted.
  const asked = vi.spyOn(app.service, 'get');
  const choice = new ClassChoice(app, page);
  choice.choose(choice.options[1]?.value ?? '');
  // Tab 0 shows, and one layer is left: the page opened for /classSelection is closed.
  expect([shell.current, app.layers.openCount]).toEqual([0, 1]);
  const { ClassroomId } = app.session.classroom;
  const paths = asked.mock.calls.map(([, path]) => path);
  // Without a lower bound, the check for doubles would also pass if nothing were read at all.
  expect(paths.length).toBeGreaterThan(5);
  expect(new Set(paths).size).toBe(paths.length);
  const classes = asked.mock.calls.map(([, , options]) => options?.query?.classroomId);
  // Requests that aren't about a class carry undefined. One still asking for the former class
  // would add a third member and fail the test.
  expect(new Set(classes)).toEqual(new Set([undefined, ClassroomId]));
});

test('a notification about another class leads back to the tab of notifications', async () => {
  const { app } = await signedIn('teacher');
  const shell = await onThirdTab(app);
  const ClassroomId = app.session.classes[1]?.ClassroomId;
  openTapped(app, { NotificationType: 22, ExtraData: JSON.stringify({ ClassroomId }) });
  expect(app.session.classroom.ClassroomId).toBe(ClassroomId);
  // Tab 2, where a class chosen by hand would have led to tab 0.
  expect(shell.current).toBe(2);
});

test('another school opens with a session of its own; a refusal leaves the old one', async () => {
  const { app, school, calls } = await signedIn('schools');
  const [here, there] = school.schools;
  const choice = new SchoolChoice(app, page);
  await choice.start();
  expect(choice.selected).toBe(here.id);

  // A copy, since a login changed in place would otherwise be compared with itself.
  const before = structuredClone(app.session.login);
  // The current school is chosen before the fault is set: it must neither sign in again nor use up
  // the refusal meant for the next choice.
  await choice.choose(here.id);
  school.faults.add({
    path: 'loginwithtenant',
    status: 422,
    body: { Error: '101', Data: null, Message: 'Trường đã khoá' },
  });
  await choice.choose(there.id);
  expect(app.toasts.toast?.text).toBe('Trường đã khoá');
  expect(app.session.login).toEqual(before);
  // A refused switch must not reach the host either, which would otherwise hold another login than
  // the session.
  expect(calls.map(({ method }) => method)).not.toContain('ActionLogin');

  await choice.choose(there.id);
  expect(app.session.login.User?.TenantName).toBe('Mầm non Sao Mai');
  // What was known of the teacher belongs to the former school and must not outlive the switch.
  expect(app.session.teacher).toEqual({});
  expect(calls.map(({ method }) => method)).toContain('ActionLogin');
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/bridgeScreenChangeMode']);
});
