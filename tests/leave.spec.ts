/*
 * Answers requests for leave as a manager and checks that the list, the home and the school's
 * records agree. The test holds the school's own request objects, so it can change them directly
 * and see what the app has changed.
 */
import { LeaveStatus, leaveRequestsOf } from '../sample-school/leave/leave-requests';
import { expect, test } from './app';
import { sheet, tap, tapAndStay, top } from './on-screen';

test('a request for leave is confirmed without permission, and the home counts it', async ({
  page,
  school: { schools },
  signIn,
}) => {
  const [school] = schools;
  const requests = leaveRequestsOf(school).filter(({ StartDate }) =>
    StartDate.startsWith(school.today),
  );
  // Filters anew at each call, so an answered request drops out.
  const waiting = () => requests.filter(({ Status }) => Status === LeaveStatus.waiting);
  const [first] = waiting();
  if (!first) throw new Error('Nobody waits');
  // Set before the app loads the request, so that it covers today alone.
  first.EndDate = first.StartDate;
  // At least two must wait, as the test takes away one by hand and one through a colleague: 5
  // becomes 4, then 3.
  const count = waiting().length;

  await signIn('manager');
  await page.goto('/');
  const tile = page.getByRole('button', { name: /Đơn xin nghỉ/ }).first();
  await expect(tile).toContainText(`${count} chưa xác nhận`);
  await tile.tap();
  const card = top(page).getByRole('article', { name: school.child(first.StudentId).FullName });
  await tap(card, 'Xác nhận');
  await sheet(page).getByText('Không phép').tap();
  await tap(sheet(page), 'Xác nhận');
  await expect(top(page).getByText('Không phép')).toBeVisible();
  expect([first.Status, waiting().length]).toEqual([LeaveStatus.noPermission, count - 1]);
  await tap(top(page), 'Quay lại');
  await expect(tile).toContainText(`${count - 1} chưa xác nhận`);

  // A colleague answers the next one.
  Object.assign(waiting()[0] ?? {}, { Status: LeaveStatus.accepted });
  await tile.tap();
  // Waits for the list to load before leaving it; the home then shows the colleague's answer as
  // well.
  await expect(top(page).getByRole('article')).not.toHaveCount(0);
  await tap(top(page), 'Quay lại');
  await expect(tile).toContainText(`${count - 2} chưa xác nhận`);
});

test('a second tap on "Đi học" does not mark the next child', async ({ page, signIn }) => {
  await signIn('manager');
  await page.goto('/');
  await tap(page, /Đơn xin nghỉ/);
  const arrives = top(page).getByRole('button', { name: 'Đi học' }).first();
  expect(await tapAndStay(arrives)).toBeUndefined();
});
