/*
 * Collects, corrects and cancels school fees on screen and compares the result with the sample
 * school's fee book. A test picks a child by the number of unpaid bills, goes to the list by month
 * or by the door, and lets openChild search for the child there. The bills it holds are the
 * school's own objects, so their payments show what the service has booked since.
 */
import type { Page } from '@playwright/test';
import { formatAmount } from '#text/numbers.ts';
import type { SampleSchool } from '../sample-school';
import { type Bill, billsOf } from '../sample-school/fees/fee-book';
import { expect, test } from './app';
import { button, sheet, tap, top } from './on-screen';
import { now } from './today';

/** The bills of the first child that owes so many, all of this month, and has paid nothing yet. */
function billsToPay({ schools: [school] }: SampleSchool, open: number): [Bill, ...Bill[]] {
  // Bills are grouped by child, and the number must match exactly: a child who owes three is not
  // taken for one who owes two. Ask for at least one, since a child without bills would match zero
  // and break the promise of a first bill.
  const owed = billsOf(school).filter(({ remaining }) => remaining > 0);
  const ofChild = school.children
    .map((child) => owed.filter((bill) => bill.child === child))
    .find(
      (some) =>
        some.length === open &&
        some.every(({ period, payments }) => period.monthsAgo === 0 && payments.length === 0),
    );
  if (!ofChild) throw new Error(`Nobody owes ${open} bills`);
  return ofChild as [Bill, ...Bill[]];
}

async function openFees(page: Page) {
  await page.goto('/');
  await page.getByText('Quản lý thu').first().tap();
}

async function openMonth(page: Page) {
  await openFees(page);
  // getMonth counts from zero. The space after the number keeps "Tháng 1 " from matching October,
  // November or December.
  await tap(page, new RegExp(`^Tháng ${now().getMonth() + 1} `));
}

async function openChild(page: Page, { child }: Bill) {
  await top(page).getByRole('searchbox').fill(child.FullName);
  // Waits until the search has narrowed the list to one child. It also means that the child must
  // still owe something, and that nobody else in the list matches the name.
  await expect(top(page).getByRole('heading', { name: /^Còn phải thu 1$/ })).toBeVisible();
  await tap(top(page), new RegExp(`^${child.FullName}`));
}

test('a month: one bill in part, corrected, cancelled, and the lists follow', async ({
  page,
  school,
  signIn,
}) => {
  const [bill] = billsToPay(school, 1);
  // The total is a number taken once; payments is the bill's own list, in which later payments
  // appear and from which cancelled ones vanish.
  const { total, child, payments } = bill;
  await signIn('manager');
  await openMonth(page);
  await openChild(page, bill);

  const amount = top(page).getByRole('textbox');
  await expect(amount).toHaveValue(formatAmount(total));
  await amount.fill('1000000');
  await expect(amount).toHaveValue('1.000.000');
  const less = `Số tiền thiếu: ${formatAmount(total - 1_000_000)}đ`;
  await expect(top(page).getByText(less)).toBeVisible();
  await tap(top(page), 'Nhập số tiền');
  await expect(sheet(page).getByText(less)).toBeVisible();
  // The keys below go to whatever has the focus, so the field must have it first.
  await expect(sheet(page).getByRole('textbox')).toBeFocused();
  // What is typed replaces the old amount and gives 1.000.500. Two steps left put the caret behind
  // the 5; deleting it leaves 100.000, and the new 0 makes 1.000.000. The dots are set anew each
  // time without throwing the caret off.
  await page.keyboard.type('1000500');
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('0');
  await expect(sheet(page).getByRole('textbox')).toHaveValue('1.000.000');
  // "Done" puts the keyboard away.
  await page.keyboard.press('Enter');
  await expect(sheet(page).getByRole('textbox')).not.toBeFocused();
  await tap(sheet(page), 'Xác nhận');
  // Impatient: the first tap counts.
  await button(sheet(page), 'Đồng ý').dblclick();
  await expect(top(page).getByText('Đã thu', { exact: true })).toBeVisible();
  // The field now offers what is still owed, no longer what was just paid.
  await expect(amount).toHaveValue(formatAmount(total - 1_000_000));
  // Exactly one entry may match, so the double tap has not paid twice.
  expect(payments).toMatchObject([{ PaymentAmount: 1_000_000, PaymentMethod: 2 }]);

  await tap(top(page), 'Xem lịch sử thu');
  await tap(sheet(page), 'Chỉnh sửa lịch sử thu');
  await tap(sheet(page), /^Hình thức thu/);
  await tap(sheet(page), 'Tiền mặt');
  await tap(sheet(page), 'Xác nhận');
  // The correction changes the entry that is there. It is looked up at each poll because the
  // answer may take a moment.
  await expect.poll(() => payments[0]?.PaymentMethod).toBe(1);
  // The sheets for choosing and correcting are gone, and the history beneath them stays open with
  // the new method.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await expect(sheet(page).getByText('Tiền mặt')).toBeVisible();
  await tap(sheet(page), 'Đóng');

  await tap(top(page), 'Quay lại');
  const row = button(top(page), new RegExp(`^${child.FullName}`));
  await expect(row).toContainText(formatAmount(total - 1_000_000));
  await row.tap();
  // The page and the sheet that asks again have a button of the same name, so each tap says where
  // to look.
  await tap(top(page), 'Hủy thu tiền');
  await tap(sheet(page), 'Hủy thu tiền');
  await expect(amount).toHaveValue(formatAmount(total));
  expect(payments).toEqual([]);
});

test('at the door: a child is found by name, and all is paid though the answer is lost', async ({
  page,
  school,
  server,
  signIn,
}) => {
  // The helper promises at least one bill by its type; asking for two makes the second certain.
  const [first, second] = billsToPay(school, 2) as [Bill, Bill];
  // The browser then sends the request again by itself.
  server.loseAnswer('PaymentV2');
  await signIn('manager');
  await openFees(page);
  await tap(page, 'Thu tiền');
  await openChild(page, first);

  // Both bills are chosen from the start. A part payment couldn't be divided between them, so the
  // amount is locked, unlike with the single bill above.
  await expect(top(page).getByText('Đang chọn: 2 kỳ thu')).toBeVisible();
  await expect(top(page).getByRole('textbox')).toBeDisabled();
  await tap(top(page), 'Thu tiền');
  await tap(sheet(page), 'Xác nhận');
  await tap(sheet(page), 'Đồng ý');
  await expect(page.getByText('Xác nhận Thu tiền thành công')).toBeVisible();
  await expect(top(page).getByText('Đã thu đủ').first()).toBeVisible();
  // The request reached the service twice, yet each bill holds one payment of its full amount.
  expect([first, second].map(({ paid, payments }) => [paid, payments.length])).toEqual([
    [first.total, 1],
    [second.total, 1],
  ]);
  await tap(top(page), 'Quay lại');
  await expect(top(page).getByText('Không có dữ liệu')).toBeVisible();
});

test('of two managers who take the same money only one does', async ({
  colleague: openPhone,
  page,
  school,
  signIn,
}) => {
  const [bill] = billsToPay(school, 1);
  const colleague = await openPhone('manager');
  await signIn('manager');
  // Both get as far as the last question before either agrees. In a single loop the first would
  // have paid before the second looked, and openChild would no longer find the child among those
  // who owe.
  for (const manager of [page, colleague]) {
    await openMonth(manager);
    await openChild(manager, bill);
    await tap(top(manager), 'Thu tiền');
    await tap(sheet(manager), 'Xác nhận');
  }
  for (const manager of [page, colleague]) await tap(sheet(manager), 'Đồng ý');
  // Whoever came too late sees the bill as paid, too, and no second payment is booked.
  for (const manager of [page, colleague]) {
    await expect(top(manager).getByText('Đã thu đủ').first()).toBeVisible();
  }
  expect(bill.payments).toHaveLength(1);
});
