/*
 * Evaluates children on the phone screens and compares what is shown with what the evaluation book
 * of the sample school holds. The first test follows one teacher from child to child until the
 * results are sent. The second has two teachers work on the same children at once: different
 * entries have to be merged, while a clash has to be shown before it is overwritten. For that,
 * both open a child before either of them saves.
 */
import type { Page } from '@playwright/test';
import type { Child } from '../sample-school/data/people';
import { evaluationsOf } from '../sample-school/evaluations/evaluation-book';
import { expect, test } from './app';
import { button, sheet, tap, top } from './on-screen';

test('a teacher evaluates one child after the other and sends the results', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const [period] = evaluationsOf(first).of(first.classrooms[0]?.ClassroomId ?? '');
  if (!period) throw new Error('No period');
  // Kept as plain numbers from before the first save, as later counts build on them: with 5 of 20
  // done, the card says 15/20 at first and 13/20 at the end.
  const before = period.evaluated.length;
  const total = period.children.length;
  await signIn('newer');
  await page.goto('/');
  const card = page.getByRole('button', { name: /^Đánh giá tháng/ });
  const isLeft = (done: number) =>
    expect(card).toContainText(`Còn ${total - done}/${total} bé chưa đánh giá`);
  await isLeft(before);
  await card.tap();
  await top(page)
    .getByRole('tab', { name: /Chưa đánh giá/ })
    .tap();
  await top(page)
    .getByRole('tabpanel', { name: /Chưa đánh giá/ })
    .getByRole('button')
    .first()
    .tap();

  // Reads the name on show at each call, so a change tells that saving has moved on to the next
  // child.
  const name = () => top(page).locator('[aria-live]').first().textContent();
  const one = await name();
  await tap(top(page), '3/4');
  // The waiting starts before the tap that opens the chooser and is awaited later; started after
  // it, the event could be missed.
  const chooser = page.waitForEvent('filechooser');
  await tap(top(page), 'Thêm ảnh');
  await tap(sheet(page), 'Tải lên từ điện thoại');
  // A screenshot serves as the photo, so no image file has to be kept for the test.
  const buffer = await page.screenshot({ type: 'jpeg' });
  await (await chooser).setFiles([{ name: 'a.jpg', mimeType: 'image/jpeg', buffer }]);
  await tap(top(page), 'Lưu');
  await expect.poll(name).not.toBe(one);
  // What was saved is told below the arrows, which she needs again at once.
  const toast = await page.getByText(/^Đã lưu kết quả/).boundingBox();
  const arrow = await top(page).getByRole('button', { name: 'Sau' }).boundingBox();
  // With the arrow at 600 and 40 high, the message has to start below 640. If either box is
  // missing, the check fails.
  expect(toast?.y).toBeGreaterThan((arrow?.y ?? Infinity) + (arrow?.height ?? 0));
  // The photo belongs to the child just saved and must not show up with the next.
  await expect(top(page).getByRole('button', { name: 'Xóa ảnh' })).toHaveCount(0);

  // The next one gets everything at once; going back saves it.
  await top(page).getByRole('switch').tap();
  await top(page).getByRole('checkbox', { name: 'Tất cả' }).tap();
  await top(page).getByRole('button', { name: '4/4' }).last().tap();
  await page.goBack();
  await expect(top(page).getByRole('tab', { name: /Đã đánh giá/ })).toContainText(`${before + 2}`);
  const child = period.children.find(({ FullName }) => FullName === one);
  expect(child && period.resultOf(child).attachments).toHaveLength(1);

  await tap(top(page), 'Gửi thông báo');
  const missing = total - before - 2;
  await expect(page.getByText(`${missing} bé chưa hoàn thành đánh giá`)).toBeVisible();
  // Without exact, "Gửi thông báo" would match as well.
  await page.getByRole('button', { name: 'Gửi', exact: true }).tap();
  await expect(top(page).getByRole('button', { name: 'Thu hồi' })).toBeVisible();
  await page.goBack();
  await isLeft(before + 2);
});

test('two teachers evaluate the same children: each keeps what she has entered', async ({
  colleague: openPhone,
  page,
  school,
  server,
  signIn,
}) => {
  const [place] = school.schools;
  const [period] = evaluationsOf(place).of(place.classrooms[0]?.ClassroomId ?? '');
  // Both start without any result, so what is found later was entered here.
  const [an, binh] = period?.children.filter((child) => period.countOf(child) === 0) ?? [];
  if (!period || !an || !binh) throw new Error('Too few children without a result');
  const [one, other] = period.criteria.filter(({ IsParent }) => !IsParent);
  if (!one || !other) throw new Error('Too few criteria');
  type Criterion = typeof one;
  // Gives the saved levels in the order of the criteria, undefined where there is none.
  const given = (child: Child, ...criteria: Criterion[]) =>
    criteria.map((of) => period.resultOf(child).levels.get(of.EvaluationCriteriaId));
  const rowOf = (teacher: Page, { EvaluationCriteriaName: name }: Criterion) =>
    top(teacher).getByRole('listitem').filter({ hasText: name });
  const rate = (teacher: Page, criterion: Criterion, stars: number) =>
    tap(rowOf(teacher, criterion), `${stars}/4`);
  // The tap takes the message away: while it shows, the next one doesn't.
  const saved = (teacher: Page, { FullName }: Child) =>
    teacher.getByText(`Đã lưu kết quả đánh giá của bé ${FullName}`).tap();

  const colleague = await openPhone('newer');
  await signIn('teacher');
  await page.goto('/');
  await tap(page, /^Đánh giá/);
  await tap(top(page), new RegExp(period.name));
  await colleague.goto('/');
  await tap(colleague, new RegExp(period.name));

  // Both have the child open before anything is saved, so neither screen starts with the other's
  // entry.
  for (const teacher of [page, colleague]) await tap(top(teacher), new RegExp(an.FullName));
  await rate(page, one, 1);
  await rate(colleague, other, 4);
  await top(colleague).getByLabel('Nhận xét chung').fill('Con rất ngoan');
  await tap(top(colleague), 'Lưu');
  await saved(colleague, an);
  // The second save must not wipe out what the colleague has saved meanwhile, her rating and her
  // comment.
  await tap(top(page), 'Lưu');
  await saved(page, an);
  expect(given(an, one, other)).toEqual([1, 4]);
  expect(period.resultOf(an).comment).toBe('Con rất ngoan');

  // Of the same thing, both show first.
  await page.goBack();
  await colleague.goBack();
  for (const teacher of [page, colleague]) await tap(top(teacher), new RegExp(binh.FullName));
  await rate(page, one, 2);
  await rate(colleague, one, 3);
  await tap(top(colleague), 'Lưu');
  await saved(colleague, binh);
  await tap(top(page), 'Lưu');
  // The first try to save over the colleague's 3 shows her value and leaves it in place; saving
  // once more puts the 2 there.
  await expect(rowOf(page, one)).toContainText('Đã lưu: ');
  expect(given(binh, one)).toEqual([3]);
  await tap(top(page), 'Lưu');
  await saved(page, binh);
  expect(given(binh, one)).toEqual([2]);

  await page.goBack();
  // Set before the sending. Even so, the page has to end up with the results sent.
  server.loseAnswer('evaluations/send');
  await tap(top(page), 'Gửi');
  await tap(sheet(page), 'Gửi');
  await expect(button(top(page), 'Thu hồi')).toBeVisible();
  // Checked after the button has appeared, since a count of zero would also hold before the
  // sending is over.
  await expect(page.getByText('Có lỗi xảy ra')).toHaveCount(0);
});
