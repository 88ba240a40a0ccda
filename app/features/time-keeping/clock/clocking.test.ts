import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { testApp } from '#test-app.ts';
import { Clocking } from './clocking';

const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });
const midnight = new Date('2025-10-15T00:00:00');

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

test('an arrival is sent once, with the day and time at which it was confirmed', async () => {
  vi.setSystemTime(midnight.getTime() - 60_000);
  const { app, school, signIn } = testApp();
  signIn('newer');
  const page = { open: true, close: () => {} };
  const clocking = new Clocking(app, { argumentAttendanceFor: AttendanceStatus.attended }, page);
  const { EmployeeId: id, FullName: name } = school.schools[0].employeeWith(
    school.users.find(({ account }) => account.userName === 'newer')?.account as never,
  );
  school.faults.add({ path: 'EmployeeAttendances/Status', status: 500 });
  expect(await clocking.save(photo, { id, name })).toBeUndefined();
  expect(app.toasts.toast?.kind).toBe('error');

  vi.setSystemTime(midnight.getTime() + 60_000);
  await Promise.all([clocking.save(photo, { id, name }), clocking.save(photo, { id, name })]);
  // The message of the first try doesn't outlive it.
  expect(app.toasts.toast?.text).toBe('Chấm công đến thành công');
  const sent = school.log.filter(({ path }) => path.endsWith('EmployeeAttendances/Status'));
  expect(sent).toHaveLength(2);
  expect(sent[1]?.body).toMatchObject({
    AttendanceDate: '2025-10-15',
    ArrivalTime: '2025-10-15T00:01:00.000',
    DepartureTime: null,
  });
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
  const clocking = new Clocking(
    app,
    { argumentAttendanceFor: AttendanceStatus.goneHome },
    { open: false, close: () => {} },
  );
  await clocking.recognise(photo);
  expect(!!clocking.employee).toBe(isFound);
});
