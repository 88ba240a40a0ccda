/*
 * Follows parents' requests for medicine from their arrival to the single dose, on one phone or on
 * two. Most tests first reduce the first class to one known request, so that counts and cards are
 * predictable, and then act on the screen while reading the same request's doses to see what was
 * really recorded. Cards and calendar days move when something is received or scrolled, so the
 * tests wait for them to come to rest before they tap.
 */
import type { Page } from '@playwright/test';
import { formatDate } from '#text/dates.ts';
import type { SampleSchool } from '../sample-school';
import { medicineOf, Use } from '../sample-school/medicine/instructions';
import { expect, test } from './app';
import { atRest, button, sheet, tap, tapAndStay, top } from './on-screen';
import { now } from './today';

/** Only this child of the first class has medicine today: for a week. */
function oneRequest({ schools: [school] }: SampleSchool) {
  const medicine = medicineOf(school);
  const children = school.childrenOf(school.classrooms[0]?.ClassroomId ?? '');
  // Requests that the sample data already holds would add to the count on the home and to the
  // cards in the list, so the whole class is cleared before the new one is made.
  for (const child of children) {
    for (const { MedicineMessageId } of medicine.of(child)) medicine.withdraw(MedicineMessageId);
  }
  const [, child] = children;
  if (!child) throw new Error('No child');
  return medicine.parentAsks(child, 7);
}

test('a request is received, given today, and followed day by day', async ({
  page,
  school,
  signIn,
}) => {
  const request = oneRequest(school);
  const { doses, child } = request;
  // Parents who photograph the medicine write nothing.
  Object.assign(request, { MessageContent: '', MedicineTypeList: '3' });
  const { used, notUsed, waiting } = Use;
  await signIn('teacher');
  await page.goto('/');
  const tile = page.getByRole('button', { name: /^Dặn thuốc \d/ });
  // The text joins label and number without a space, while the accessible name used to find the
  // tile has one.
  await expect(tile).toHaveText('Dặn thuốc1');

  // Whoever only looks in finds what has come since counted on the home.
  const medicine = medicineOf(school.schools[0]);
  const { MedicineMessageId: id } = medicine.parentAsks(child);
  await tile.tap();
  await expect(top(page).getByRole('article')).toHaveCount(2);
  await tap(top(page), 'Quay lại');
  await expect(tile).toHaveText('Dặn thuốc2');
  // Withdrawn before the list is opened again: the card is found by the child's name, and two
  // cards of one child would make that locator ambiguous.
  medicine.withdraw(id);

  await tile.tap();
  const list = top(page);
  const card = list.getByRole('article', { name: child.FullName });
  await tap(card, 'Tiếp nhận đơn');
  await expect(button(card, 'Đã dùng')).toBeVisible();
  // Where a card has just moved no tap counts; the test would scroll to the next page to reach it.
  const moved = list.locator('[data-moved]');
  await expect(moved).toHaveCount(0);

  // The fault names no number of times and is spent on the first confirmation; the second one,
  // below, goes through.
  school.faults.add({ path: 'MedicineMessages/Confirm', status: 500 });
  await tap(card, 'Đã dùng');
  await expect(sheet(page)).toContainText(child.FullName);
  await expect(sheet(page)).toContainText('Thuốc kháng sinh');
  await tap(sheet(page), 'Xác nhận');
  await expect(card.getByRole('alert')).toContainText('Chưa lưu được');
  await expect(sheet(page)).toHaveCount(0);
  await tap(card, 'Đã dùng');
  await tap(sheet(page), 'Xác nhận');
  await expect(card.getByText(/^Đã dùng thuốc/)).toBeVisible();
  // One dose is recorded although the confirmation was sent twice; the following days still wait.
  expect(doses.slice(0, 3).map(({ Status }) => Status)).toEqual([used, waiting, waiting]);

  await expect(moved).toHaveCount(0);
  await card.getByRole('button', { name: /^Dặn thuốc/ }).tap({ position: { x: 20, y: 10 } });
  await tap(top(page), 'Xem chi tiết');
  // With seven doses, one of them given, this reads 6.
  await expect(sheet(page)).toContainText(`Chưa dùng: ${doses.length - 1}`);
  const next = new Date(doses[1]?.MedicineDate ?? '');
  // The calendar starts at the current month. If today is 31 October, the next dose falls on 1
  // November and the test has to turn the page first.
  if (next.getMonth() !== now().getMonth()) await tap(sheet(page), 'Sau');
  // The calendar of the month before may end with that day, too.
  const day = sheet(page)
    .getByRole('button', { name: `ngày ${formatDate(next)}` })
    .and(page.locator(':not([data-outside])'));
  await expect(day).toBeInViewport({ ratio: 1 });
  await atRest(day);
  await day.tap();
  await expect(button(sheet(page), 'Không dùng')).toBeInViewport({ ratio: 1 });
  await tap(sheet(page), 'Không dùng');
  await expect(sheet(page)).toContainText('Không dùng: 1');
  // Marking the second day leaves the first as it was, so the sheet writes to the chosen day and
  // not to the next one waiting.
  expect(doses.slice(0, 3).map(({ Status }) => Status)).toEqual([used, notUsed, waiting]);
});

test('a second tap on "Tiếp nhận đơn" does not receive the next request, unread', async ({
  page,
  school,
  signIn,
}) => {
  const { child } = oneRequest(school);
  const medicine = medicineOf(school.schools[0]);
  // Together with the first that makes four requests, so others are still waiting after one is
  // received, also for the second check below.
  for (const _ of [1, 2, 3]) medicine.parentAsks(child);
  // Cards of one height: each next button comes to lie where the one before was.
  for (const request of medicine.of(child)) {
    Object.assign(request, { MessageContent: 'Cho bé uống sau bữa trưa', photos: [] });
  }
  await signIn('teacher');
  await page.goto('/');
  await tap(page, /^Dặn thuốc/);
  const next = () => button(top(page), 'Tiếp nhận đơn');
  expect(await tapAndStay(next())).toBeUndefined();
  // The view by pupil is another way to the same cards, and gets the same check.
  await top(page).getByText('Theo học sinh').tap();
  const row = top(page).getByRole('button', { name: child.FullName }).last();
  await atRest(row);
  await row.tap();
  expect(await tapAndStay(next())).toBeUndefined();
});

test('of two teachers only one gives a dose; the other learns of it first', async ({
  colleague: openPhone,
  page,
  school,
  server,
  signIn,
}) => {
  const request = oneRequest(school);
  const { child, doses } = request;
  const colleague = await openPhone('newer');
  await signIn('teacher');
  const cardOf = (teacher: Page) => top(teacher).getByRole('article', { name: child.FullName });
  for (const teacher of [page, colleague]) {
    await teacher.goto('/');
    await tap(teacher, /^Dặn thuốc/);
  }
  // The first teacher's approval loses its answer, yet she must be able to go on to the dose.
  server.loseAnswer('MedicineMessages/Approve');
  await tap(cardOf(page), 'Tiếp nhận đơn');
  // This opens her sheet and leaves it open. She confirms only after the colleague has recorded
  // the same dose, so her confirmation comes second.
  await tap(cardOf(page), 'Đã dùng');

  // Her list still has the request as a new one.
  await tap(cardOf(colleague), 'Tiếp nhận đơn');
  await tap(cardOf(colleague), 'Không dùng');
  await tap(sheet(colleague), 'Xác nhận');
  await expect(cardOf(colleague).getByText(/^Không dùng thuốc/)).toBeVisible();
  await tap(sheet(page), 'Xác nhận');
  await expect(page.getByText('Lần dùng thuốc này đã được ghi nhận')).toBeVisible();
  await expect(cardOf(page).getByText(/^Không dùng thuốc/)).toBeVisible();
  // The late confirmation was turned down, so the colleague's entry still stands in the records.
  expect(doses[0]?.Status).toBe(Use.notUsed);
});

test('an arrow lies over the days only while the chosen one is out of sight', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, /^Dặn thuốc/);
  const day = (date: string) => top(page).getByRole('button', { name: date });
  // An arrow inside an inert parent does not count, so the checks for 0 also pass while it stays
  // in the page but is switched off.
  const arrow = top(page).locator(':not([inert]) > [aria-label="Về ngày đang chọn"]');
  await atRest(day('15/10'));
  await expect(arrow).toHaveCount(0);
  // Moving 18/10 to the starting edge pushes the chosen 15/10 out of sight.
  await day('18/10').evaluate((element) => element.scrollIntoView({ inline: 'start' }));
  await expect(arrow).toHaveCount(1);
  // A strip that comes to rest takes no taps; the browser's next try would scroll it again.
  await day('21/10').dispatchEvent('click');
  await expect(arrow).toHaveCount(0);
  // It stood half beyond the edge.
  await expect(day('21/10')).toBeInViewport({ ratio: 0.99 });
});
