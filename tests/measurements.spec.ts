/*
 * Drives the app through measuring heights and weights, and checks the outcome both on the screen
 * and in the sample school's own records. Those records come from the newest period of the first
 * class, and the tests keep hold of the same line objects, so what the app saves shows up in them
 * later. That is why the tests pick their unmeasured lines before typing and poll them afterwards.
 * The last two tests add a second phone, so that two people write to the same children.
 */
import type { Page } from '@playwright/test';
import type { SampleSchool } from '../sample-school';
import { measurementsOf } from '../sample-school/measurements/measurement-book';
import { expect, test } from './app';
import { tap, top } from './on-screen';

const heights = (page: Page) => top(page).getByLabel('Chiều cao');

/** The newest period of the class that the teacher teaches. */
function newestPeriod({ schools: [school] }: SampleSchool) {
  const [period] = measurementsOf(school).ofClass(school.classrooms[0]?.ClassroomId ?? '');
  if (!period) throw new Error('Never measured');
  return period;
}

/**
 * A line counts as unmeasured while both values are missing or 0; one with a height alone is left
 * out. The filter copies the list but not its lines, so a result taken early keeps its length
 * while the lines in it fill up.
 */
const unmeasured = (school: SampleSchool) =>
  newestPeriod(school).lines.filter(({ Height, Weight }) => !Height && !Weight);

test('a whole class is measured in a row, whatever the line does', async ({
  page,
  school,
  signIn,
}) => {
  const { lines } = newestPeriod(school);
  const missing = unmeasured(school);
  expect(missing.length).toBeGreaterThan(8);
  await signIn('newer');
  await page.goto('/');
  const card = page.getByRole('button', { name: /Cân đo tháng/ });
  // With 12 unmeasured lines of 20, the card has to contain 12/20.
  await expect(card).toContainText(`${missing.length}/${lines.length}`);
  await card.tap();

  // What the keyboard leaves of the screen.
  await page.setViewportSize({ width: 390, height: 420 });
  await heights(page).first().tap();
  // Slowly saved, the first card grows while the next child's values are typed.
  school.faults.add({ path: 'MeasurementDetails', method: 'PUT', delay: 300, times: 2 });
  school.faults.add({ path: 'MeasurementDetails', method: 'PUT', cut: true });
  // The lines only set how many rounds are typed; Enter alone carries the focus from height to
  // weight and on to the next child. Round 0 types 90.5, round 12 types 92.5. Heights are typed
  // with a point and weights with a comma, so both decimal signs are covered.
  for (const [index] of missing.entries()) {
    await page.keyboard.type(`9${index % 10}.5`);
    await page.keyboard.press('Enter');
    await page.keyboard.type('15,2');
    await page.keyboard.press('Enter');
    if (index !== 0) continue;
    const focused = top(page).locator('input:focus');
    const before = await focused.boundingBox();
    await expect(top(page).getByText('Tình trạng phát triển').first()).toBeVisible();
    await page.waitForTimeout(100);
    // A precision of -1 allows less than 5 pixels of difference, so the field in use must hold its
    // place while the card before it grows.
    expect((await focused.boundingBox())?.y).toBeCloseTo(before?.y ?? 0, -1);
  }
  // Polled because the saving is held up above. The heights differ, so it is enough that they are
  // set; the weight must have arrived as the number 15.2.
  await expect
    .poll(() => missing.filter(({ Height, Weight }) => Height && Weight === 15.2))
    .toHaveLength(missing.length);
  await expect(top(page).locator('[aria-invalid]')).toHaveCount(0);

  await page.goBack();
  await expect(card).not.toContainText(`${missing.length}/${lines.length}`);
});

test('a new period: its children, a correction beside the charts, and the word to the parents', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await page.getByText('Sức khỏe', { exact: true }).first().tap();
  await page.getByRole('button', { name: 'Thêm' }).tap();
  // Impatient: the first tap counts.
  await page.getByRole('button', { name: 'Tạo', exact: true }).dblclick();
  await expect(top(page).getByRole('heading')).toHaveText(/đợt 2/);
  // Read after the heading has named the new period; an earlier call could still return the one
  // before it.
  const { lines, MeasurementPeriodName } = newestPeriod(school);

  await heights(page).first().fill('98,5');
  await top(page).getByLabel('Cân nặng').first().fill('15');
  await top(page)
    .getByRole('button', { name: 'close' })
    .or(top(page).getByRole('button', { name: 'Đóng' }))
    .tap();
  await top(page)
    .getByRole('button', { name: /^Tình trạng phát triển/ })
    .tap();
  await expect(top(page).getByRole('heading', { name: /^Phát triển|^Cân nặng theo/ })).toHaveCount(
    3,
  );
  const chart = top(page).getByRole('button', { name: /^Cân nặng \(kg\), Tháng tuổi/ });
  // The chart's name ends in the selected value. The $ keeps a name that ends in 15,2 from passing
  // for 15.
  await expect(chart).toHaveAccessibleName(/: 15$/);
  await top(page).getByRole('button', { name: 'Sửa' }).tap();
  // A locator is looked up anew at each use, so this one also serves the second correction further
  // down.
  const sheet = page.getByRole('dialog').last();
  await sheet.getByLabel('Cân nặng').fill('16,4');
  await sheet.getByRole('button', { name: 'Lưu' }).tap();
  await expect(chart).toHaveAccessibleName(/: 16,4$/);
  const selected = chart.locator('[data-selected]');
  await expect(selected).toHaveText('16,4');
  await chart.tap({ position: { x: 5, y: 100 } });
  await expect(selected).not.toHaveText('16,4');

  // It was another child: both values go, and this one is measured later.
  await top(page).getByRole('button', { name: 'Sửa' }).tap();
  for (const label of ['Chiều cao', 'Cân nặng']) await sheet.getByLabel(label).fill('');
  await sheet.getByRole('button', { name: 'Lưu' }).tap();
  await expect(top(page).getByText('Vui lòng nhập chiều cao cân nặng')).toBeVisible();
  // No other child of the new period had been given values, so now no line may have one left.
  expect(lines.some(({ Height, Weight }) => Height || Weight)).toBe(false);
  // Without first() Playwright insists on exactly one height field, so this also fails if the page
  // shows fields of several children.
  await heights(page).fill('98,5');
  await top(page).getByLabel('Cân nặng').fill('16,4');
  await top(page).getByRole('button', { name: 'Xác nhận' }).tap();
  await expect(chart).toHaveAccessibleName(/: 16,4$/);

  await page.goBack();
  await top(page)
    .getByRole('button', { name: /^Đã cân đo/ })
    .tap();
  await expect(top(page).getByLabel('Cân nặng')).toHaveValue('16,4');
  await top(page).getByRole('button', { name: 'Gửi thông báo' }).tap();
  await expect(page.getByRole('dialog')).toContainText(
    `Còn ${lines.length - 1} bé chưa được cân đo`,
  );
  await page.getByRole('dialog').getByRole('button', { name: 'Gửi' }).tap();
  await expect(page.getByText(`Đã gửi kết quả đợt cân đo ${MeasurementPeriodName}`)).toBeVisible();
  await page.goBack();
  // Brackets would form a group in the pattern, so each becomes a dot, which matches one
  // character: (đợt 2) turns into .đợt 2. and still finds the bracketed name.
  const row = top(page).getByRole('button', {
    name: new RegExp(`^${MeasurementPeriodName.replace(/[()]/g, '.')}`),
  });
  await expect(row).toContainText('Đã gửi kết quả');
  await expect(row).toContainText(`1/${lines.length}`);
});

test('one types heights, a colleague weights: each child has both', async ({
  page,
  school,
  signIn,
  colleague: openPhone,
}) => {
  const missing = unmeasured(school);
  await signIn('newer');
  const colleague = await openPhone('teacher');
  await page.goto('/');
  await tap(page, /Cân đo tháng/);
  await colleague.goto('/');
  await tap(colleague, 'Sức khỏe');
  await tap(top(colleague), /tháng \d+/);
  const weights = top(colleague).getByLabel('Cân nặng');
  // Her list still has nobody's height.
  await expect(weights.first()).toBeVisible();
  for (const index of [0, 1, 2]) await heights(page).nth(index).fill('98,5');
  // Filling a field moves the focus into it and so leaves the one before. The third field has no
  // successor and is left by this step.
  await heights(page).nth(3).focus();
  const tall = () => missing.filter(({ Height }) => Height === 98.5);
  await expect.poll(() => tall().length).toBe(3);
  for (const index of [0, 1, 2]) await weights.nth(index).fill('15,2');
  await weights.nth(3).focus();
  // tall() keeps the lines whose height is still 98.5, so three weights here show that saving a
  // weight from a list without heights wiped none of them out.
  await expect.poll(() => tall().map(({ Weight }) => Weight)).toEqual([15.2, 15.2, 15.2]);
});

test('what a colleague measures meanwhile changes no field in which one types, nor is it lost', async ({
  page,
  school,
  signIn,
  colleague: openPhone,
}) => {
  const missing = unmeasured(school);
  // Undefined until the first weight has reached the records, hence the optional access below.
  const line = () => missing.find(({ Weight }) => Weight);
  await signIn('newer');
  const colleague = await openPhone('newer');
  for (const phone of [page, colleague]) {
    await phone.goto('/');
    await tap(phone, /Cân đo tháng/);
    await heights(phone).first().waitFor();
  }
  const weights = (phone: Page) => top(phone).getByLabel('Cân nặng').first();
  await weights(colleague).fill('15,2');
  await weights(colleague).blur();
  await expect.poll(() => line()?.Weight).toBe(15.2);

  await heights(page).first().tap();
  await page.keyboard.type('98,5');
  await page.keyboard.press('Enter');
  // The answer to this brings the weight, too.
  await expect(top(page).getByText('Tình trạng phát triển').first()).toBeVisible();
  await page.keyboard.type('16,4');
  await expect(weights(page)).toHaveValue('16,4');
  await page.keyboard.press('Enter');
  const saved = top(page).getByText('Đã lưu: Cân nặng 15,2 kg');
  await expect(saved).toBeVisible();
  // The refused 16,4 has left the colleague's 15,2 in the records; it replaces that weight after
  // the tap on the retry button.
  expect(line()).toMatchObject({ Height: 98.5, Weight: 15.2 });
  await tap(top(page), 'Thử lại');
  await expect(saved).toBeHidden();
  await expect.poll(() => line()?.Weight).toBe(16.4);
});
