import { evaluationsOf } from '../sample-school/evaluations/evaluation-book';
import { expect, test } from './app';
import { tap, top } from './on-screen';

test('a teacher evaluates one child after the other and sends the results', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const [period] = evaluationsOf(first).of(first.classrooms[0]?.ClassroomId ?? '');
  if (!period) throw new Error('No period');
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

  const name = () => top(page).locator('[aria-live]').first().textContent();
  const one = await name();
  await tap(top(page), '3/4');
  const chooser = page.waitForEvent('filechooser');
  await tap(top(page), 'Thêm ảnh');
  const buffer = await page.screenshot({ type: 'jpeg' });
  await (await chooser).setFiles([{ name: 'a.jpg', mimeType: 'image/jpeg', buffer }]);
  await page.getByRole('button', { name: 'Chọn 1 ảnh' }).tap();
  await tap(top(page), 'Lưu');
  await expect.poll(name).not.toBe(one);
  // What was saved is told below the arrows, which she needs again at once.
  const toast = await page.getByText(/^Đã lưu kết quả/).boundingBox();
  const arrow = await top(page).getByRole('button', { name: 'Sau' }).boundingBox();
  expect(toast?.y).toBeGreaterThan((arrow?.y ?? Infinity) + (arrow?.height ?? 0));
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
  await page.getByRole('button', { name: 'Gửi', exact: true }).tap();
  await expect(top(page).getByRole('button', { name: 'Thu hồi' })).toBeVisible();
  await page.goBack();
  await isLeft(before + 2);
});
