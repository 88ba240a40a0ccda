/*
 * Checks WorkMonth through the test app, with the date held at 12 March 2026: choosing days,
 * turning months and a failed load. The last test checks the labels of workdayLook by itself.
 */
import { when } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { workdayLook } from './day-looks';
import { WorkMonth } from './work-month';

beforeEach(() => {
  // Only Date is faked, so the loads and the waiting for them run as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime(new Date('2026-03-12T09:00:00'));
});
afterEach(() => void vi.useRealTimers());

async function open(month?: Date) {
  const { app, school, signIn } = testApp();
  signIn('newer');
  const controller = new WorkMonth(app, { month });
  // Awaited, so the tests begin with the days of the month already loaded.
  await controller.start();
  return { controller, school };
}

test('a tap shows one day, a second one the whole month; another month forgets the day', async () => {
  const { controller } = await open();
  const all = controller.days;
  // The second entry of the month; the fallback only satisfies the type.
  const worked = all[1]?.Date ?? new Date();
  controller.chooseDay(worked);
  expect(controller.shownDays).toEqual([all[1]]);
  controller.chooseDay(worked);
  // The very same array and not an equal copy, so withdrawing the choice brings back the list as
  // it was.
  expect(controller.shownDays).toBe(all);

  // A Sunday without an entry of its own: choosing it still shows one day, holding just its date.
  const sunday = new Date('2026-03-08T00:00:00');
  controller.chooseDay(sunday);
  expect(controller.shownDays).toEqual([{ Date: sunday }]);
  await controller.showMonth(new Date('2026-02-01T00:00:00'));
  // getMonth() counts from 0, so 1 is February.
  expect(controller.shownDays.every(({ Date: day }) => day?.getMonth() === 1)).toBe(true);
});

test('a day of the month before turns to that month, with its hours', async () => {
  const { controller } = await open();
  const friday = new Date('2026-02-27T00:00:00');
  // The day lies outside March, so this tap also starts the load of February. chooseDay() is not
  // awaited; the next line waits for the load instead.
  controller.chooseDay(friday);
  await when(() => !controller.work.loading);
  expect(controller.title).toBe('Tháng 02/2026');
  expect(controller.shownDays).toEqual([controller.dayOn(friday)]);
});

test('a notification opens the month that it names', async () => {
  const { controller } = await open(new Date('2025-12-01T00:00:00'));
  expect(controller.title).toBe('Tháng 12/2025');
  expect(controller.days[0]?.Date?.getMonth()).toBe(11);
});

test('a month that could not be read is no empty one', async () => {
  const { controller, school } = await open();
  school.faults.add({ path: 'ByMonth', status: 500 });
  await controller.showMonth(new Date('2026-01-01T00:00:00'));
  // Undefined and not an empty month: the failure shows as such, and the days of March don't stay
  // under the title of January.
  expect([controller.work.failed, controller.work.value]).toEqual(['loading', undefined]);
});

// The second row has the status of the first and differs only in its number. The last status has
// no look, so its label is undefined.
test.each([
  [{ EmployeeAttendanceStatus: 1, NumberAttendance: 1 }, 'Đủ công'],
  [{ EmployeeAttendanceStatus: 1, NumberAttendance: 0.5 }, 'Nửa công'],
  [{ EmployeeAttendanceStatus: 2 }, 'Nửa công'],
  [{ EmployeeAttendanceStatus: 4 }, 'Không phép'],
  [{ EmployeeAttendanceStatus: 5 }, undefined],
] as const)('%o is %s', (day, label) => {
  expect(workdayLook(day)?.label).toBe(label);
});
