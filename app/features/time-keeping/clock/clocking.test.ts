/*
 * Runs Clocking against the test app and its simulated school, around midnight and with failing
 * requests. The first three tests call save() directly, without camera or sheet, and judge by the
 * requests in the school's log and by the toast. They check that one arrival or departure is sent
 * once, with the right time and for the right day. The last one checks that only the user's own
 * face counts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import { testApp } from '#test-app.ts';
import { Clocking } from './clocking';

const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });
/**
 * Without a zone in the string this is midnight in local time, on whatever machine the tests run.
 */
const midnight = new Date('2025-10-15T00:00:00');

// Only Date is replaced. Timers stay real, so that waitFor and a delayed fault still come to an
// end.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const { attended, goneHome } = AttendanceStatus;

/** A minute before midnight; the teacher has not come to work yet. */
function start() {
  // The clock stands at 23:59 on 14 October, and moves only when a test sets it.
  vi.setSystemTime(midnight.getTime() - 60_000);
  const { app, school, signIn } = testApp({ now: () => new Date() });
  signIn('newer');
  const { EmployeeId: id, FullName: name } = school.schools[0].employeeWith(
    school.users.find(({ account }) => account.userName === 'newer')?.account as never,
  );
  /** Gives what the button "Xác nhận" does there. */
  const openCamera = (argumentAttendanceFor: Direction) => {
    const page = { open: true, close: () => {} };
    const clocking = new Clocking(app, { argumentAttendanceFor }, page);
    // Pressing again goes through the same Clocking and therefore the same Attempt, while another
    // openCamera() has one of its own.
    return () => clocking.save(photo, { id, name });
  };
  // Requests that failed are counted too, as the log holds what was sent and not what succeeded.
  const sent = () =>
    school.log
      .filter(({ path }) => path.endsWith('EmployeeAttendances/Status'))
      .map(({ body }) => body as { ArrivalTime: string });
  return { app, school, openCamera, sent };
}

test('an arrival is sent once, with the day and time at which it was confirmed', async () => {
  const { app, school, openCamera, sent } = start();
  const confirm = openCamera(attended);
  school.faults.add({ path: 'EmployeeAttendances/Status', status: 500 });
  expect(await confirm()).toBeUndefined();
  expect(app.toasts.toast?.kind).toBe('error');

  // From 23:59 to 00:01 on the next day. The first try surely failed, so the second carries its
  // own time, and with it the new date.
  vi.setSystemTime(midnight.getTime() + 60_000);
  // Two presses at once lead to one request: with the failed one before, that makes two in the
  // log.
  await Promise.all([confirm(), confirm()]);
  // The message of the first try doesn't outlive it.
  expect(app.toasts.toast?.text).toBe('Chấm công đến thành công');
  expect(sent()).toHaveLength(2);
  expect(sent()[1]).toMatchObject({
    AttendanceDate: '2025-10-15',
    ArrivalTime: '2025-10-15T00:01:00.000',
    DepartureTime: null,
  });
});

test('where only the answer got lost, another try finds the time of the first one', async () => {
  const { app, school, openCamera, sent } = start();
  const confirm = openCamera(attended);
  // The request reaches the school, but its answer is cut off.
  school.faults.add({ path: 'EmployeeAttendances/Status', cut: true, delay: 100 });
  const first = confirm();
  // The second fault is added only once the request is out, so it meets the check that follows the
  // lost answer. With that failing too, it stays open whether the arrival was recorded.
  await vi.waitFor(() => expect(sent()).toHaveLength(1));
  school.faults.add({ path: 'EmployeeAttendances/check', status: 500 });
  expect(await first).toBeUndefined();
  expect(app.toasts.toast?.text).toBe('Có lỗi xảy ra, chưa rõ đã ghi nhận hay chưa');
  // 23:59:50, still the same day. This try finds the arrival already recorded, so the log stays at
  // one request.
  vi.setSystemTime(midnight.getTime() - 10_000);
  expect(await confirm()).toBe(true);
  expect(sent()).toHaveLength(1);
});

test('nobody leaves the day after she came, nor twice', async () => {
  const { app, openCamera, sent } = start();
  await openCamera(attended)();
  // Both are opened before either is used, so the second departure can't know of the first from
  // its own Attempt.
  const leave = openCamera(goneHome);
  const leaveOnOtherPhone = openCamera(goneHome);
  await leaveOnOtherPhone();
  expect(sent()).toHaveLength(2);
  // True although nothing was sent: save() also gives true when the day no longer allows the step.
  // The count of requests tells the two apart.
  expect(await leave()).toBe(true);
  // A new day has begun, and it has no arrival to leave from.
  vi.setSystemTime(midnight.getTime() + 60_000);
  expect(await leave()).toBe(true);
  expect(sent()).toHaveLength(2);
  expect(app.toasts.toast?.kind).toBe('error');
});

test.each([
  ['the user among others', ['colleague', 'self'], true],
  ['a colleague only', ['colleague'], false],
  ['nobody', [], false],
])('with %s on the photo', async (_, inView, isFound) => {
  const { app, school, signIn } = testApp();
  signIn('newer');
  const login = app.session.login.User;
  app.storage.write('cacheTeacherInfo', { EmployeeId: login?.UserId });
  const [colleague] = school.schools[0].staff;
  school.sight.inView = inView.map((who) =>
    who === 'self' ? (login?.UserId ?? '') : (colleague?.EmployeeId ?? ''),
  );
  // With the page closed, recognise() returns right after loading, before it would open a sheet or
  // dialog that nobody answers here.
  const clocking = new Clocking(
    app,
    { argumentAttendanceFor: goneHome },
    { open: false, close: () => {} },
  );
  await clocking.recognise(photo);
  expect(!!clocking.employee).toBe(isFound);
});
