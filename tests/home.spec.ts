/*
 * Checks the home page for different accounts: what its cards show, where its buttons lead, and
 * whether the layout holds still and fits. Signing in, faults and scripts for the page come before
 * goto, because the home asks for its figures as soon as it opens. Expected numbers and names are
 * taken from the sample school and dates from the shared now(), so nothing depends on the day of
 * the run.
 */
import { isWeekend, nextMonday, startOfMonth, subMonths } from 'date-fns';
import { formatDate } from '#text/dates.ts';
import { expect, test } from './app';
import { now } from './today';

test('a classic teacher sees the class, finds a hidden feature and goes on to another class', async ({
  page,
  signIn,
  school,
  host,
}) => {
  await signIn('teacher');
  await page.goto('/');
  const [first, second] = school.schools[0].classrooms;
  // The empty default lets a missing classroom through to the comparison without a type error.
  const size = (id = '') => String(school.schools[0].childrenOf(id).length);
  await expect(page.getByText('Tổng số')).toContainText(size(first?.ClassroomId));

  const others = page.getByRole('button', { name: 'Tiện ích khác' });
  await others.click();
  // Choosing a feature must also close the dialog, so that going back leads to the bare home and
  // not to an open dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Bán trú' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.goBack();

  // The second of two quick taps falls beside the dialog and must not close it.
  await others.dblclick();
  await page.getByRole('dialog').getByRole('button', { name: 'Hoạt động' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.goBack();

  // The button named after the current class opens the choice; the same kind of button in it picks
  // the other class and afterwards carries its name.
  await page.getByRole('button', { name: `Lớp ${first?.ClassName}` }).click();
  await page.getByRole('button', { name: `Lớp ${second?.ClassName}` }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByRole('button', { name: `Lớp ${second?.ClassName}` })).toBeVisible();
  await expect(page.getByText('Tổng số')).toContainText(size(second?.ClassroomId));
  // The app around the page is told of the choice, too. The last call counts, as an earlier one
  // may have named the first class.
  const chosen = (await host.calls()).findLast((call) => call.method === 'selectedClassAssignment');
  expect(chosen?.values).toEqual([expect.stringContaining(second?.ClassroomId ?? '-')]);
});

test('a newer teacher tries a card again and looks at another school day', async ({
  page,
  signIn,
  school,
}) => {
  await signIn('newer');
  // Fails the card's first request. Nothing clears the fault, so the retry succeeds because it was
  // good for one request.
  school.faults.add({ path: 'StudentLeaveRequests/Dashboard', status: 500 });
  await page.goto('/');
  await page.getByRole('button', { name: 'Thử lại' }).click();
  // Either text will do: whether requests wait depends on the sample.
  await expect(page.getByRole('button', { name: /xin nghỉ/ })).toContainText(/xác nhận|Không có/);
  await expect(page.getByRole('button', { name: 'Thử lại' })).toBeHidden();

  await page.getByRole('button', { name: /^(Thứ \d|Chủ nhật), / }).click();
  await page.getByRole('button', { name: 'Trước' }).click();
  const calendar = page.getByRole('dialog');
  // Some days can't be chosen, which is why the test picks its day with care.
  await expect(calendar.getByRole('button', { disabled: true }).first()).toBeVisible();
  const day = formatDate(schoolDayOfLastMonth());
  // The months beside it show some of its days, too.
  const dayButton = calendar.locator('button:not([data-outside])').and(page.getByLabel(day));
  // The month slides in; a tap before that would stop it half-way.
  await expect(dayButton).toBeInViewport({ ratio: 1 });
  await dayButton.click();
  await expect(calendar).toBeHidden();
  await expect(page.getByRole('button', { name: day })).toBeVisible();
});

/**
 * The first of last month, or the Monday after when that is a weekend: a Saturday the 1st gives
 * the 3rd, a Sunday the 2nd. So the day never leaves the month that one tap on "Trước" shows.
 */
function schoolDayOfLastMonth() {
  const day = startOfMonth(subMonths(now(), 1));
  return isWeekend(day) ? nextMonday(day) : day;
}

test('a manager compares the classes and finds the fees among the features', async ({
  page,
  signIn,
  school,
}) => {
  await signIn('manager');
  await page.goto('/');
  await page.getByRole('button', { name: 'Số liệu theo lớp' }).first().click();
  const sheet = page.getByRole('dialog');
  // Classes of type 1 must be in the comparison and all others absent. The exact match keeps a
  // name from being found inside a longer one.
  for (const { ClassName, ClassType } of school.schools[0].classrooms) {
    await expect(sheet.getByText(ClassName, { exact: true })).toBeVisible({
      visible: ClassType === 1,
    });
  }
  await page.goBack();
  await expect(sheet).toBeHidden();

  await page.getByRole('button', { name: 'Tính năng' }).click();
  await page.getByRole('button', { name: 'Quản lý thu' }).click();
  await expect(page.getByText('Tình hình thu theo tháng')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Quản lý thu' })).toBeChecked();
});

// Each account gets a test of its own, since their homes differ.
for (const account of ['teacher', 'newer', 'manager', 'media']) {
  test(`nothing moves on the home of ${account} while its figures come`, async ({
    page,
    signIn,
    school,
  }) => {
    await signIn(account);
    const late = ['OverviewToday', 'Dashboard/v2', 'check', 'MedicineMessages', 'StudentMessages'];
    // The earlier in the list, the later the answer: with five paths the first waits 1000 ms and
    // the last 200. Whatever would be pushed by a late card is thus already there. Nine times, so
    // that repeated requests are slow as well.
    late.forEach((path, index) => {
      school.faults.add({ path, delay: 200 * (late.length - index), times: 9 });
    });
    await page.addInitScript(countShifts);
    // Goes on as soon as the page begins to arrive; waiting for the load event could miss the time
    // when cards are still busy.
    await page.goto('/', { waitUntil: 'commit' });
    // Any value of aria-busy will do here. Without this step an empty page would pass the next
    // one, having nothing busy on it.
    await expect(page.locator('[aria-busy]').first()).toBeVisible();
    await expect(page.locator('[aria-busy=true]')).toHaveCount(0);
    // A rare card, such as a birthday, may still push those below it.
    const moved = await page.evaluate(() => (window as unknown as { moved: number }).moved);
    expect(moved).toBeLessThan(0.05);
  });
}

for (const account of ['teacher', 'newer', 'manager']) {
  test(`the home of ${account} fits a narrow phone with large text`, async ({ page, signIn }) => {
    await page.setViewportSize({ width: 320, height: 568 });
    await signIn(account);
    await page.goto('/');
    await expect(page.locator('[aria-busy]').first()).toBeVisible();
    await expect(page.locator('[aria-busy=true]')).toHaveCount(0);
    // Doubles the root font size, and with it all that is measured in rem.
    await page.evaluate(() => document.documentElement.style.setProperty('font-size', '200%'));
    const main = page.getByRole('main');
    // Zero means that nothing sticks out sideways; one pixel too many fails.
    expect(await main.evaluate((place) => place.scrollWidth - place.clientWidth)).toBe(0);
  });
}

test('cards that are scrolled up stay out of the notch', async ({ page, signIn }) => {
  await signIn('newer');
  await page.goto('/');
  // The test browser has no notch, so its height is set by hand. The point looked at below, 40 px
  // down, lies inside these 47.
  await page.evaluate(() => document.documentElement.style.setProperty('--safe-top', '47px'));
  await page.getByRole('heading', { name: 'Nhận xét' }).scrollIntoViewIfNeeded();
  const inNotch = () =>
    page.evaluate(() => document.elementFromPoint(innerWidth / 2, 40)?.closest('main, header'));
  // What lies there must belong to neither main nor header. A card that slid under the notch would
  // be part of main.
  await expect.poll(inNotch).toBe(null);
});

/**
 * Runs in the page and not in the test, so it can use nothing from outside its own body. It adds
 * up the scores of all layout shifts on window, where the test reads them; buffered also brings
 * those from before the observer began.
 */
function countShifts() {
  const seen = Object.assign(window, { moved: 0 });
  new PerformanceObserver((list) => {
    for (const shift of list.getEntries() as (PerformanceEntry & { value: number })[]) {
      seen.moved += shift.value;
    }
  }).observe({ type: 'layout-shift', buffered: true });
}
