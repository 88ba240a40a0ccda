import { expect, test } from './app';

test('a teacher comments one child after the other, with ready and corrected sentences', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await page.getByRole('button', { name: 'Nhận xét' }).first().click();
  const waiting = page.getByRole('button', { name: /^Chưa nhận xét \d/ }).first();
  const left = Number((await waiting.textContent())?.match(/\d+/));
  await waiting.click();
  const rows = page.getByRole('button', { name: /Bé / });

  // A page that closes is there for a moment longer.
  const top = page.locator('#root > section').last();
  const general = top.getByRole('textbox', { name: 'Chung' });
  const send = () => top.getByRole('button', { name: 'Gửi', exact: true }).click();

  // A ready sentence is found without accents, and a wrong word corrected.
  const [first = ''] = await rows.allTextContents();
  await rows.first().click();
  const eating = page.getByRole('textbox', { name: 'Ăn uống' });
  await eating.pressSequentially('con an het');
  const assistant = page.getByRole('button', { name: 'Trợ lý số Tavo Zel' });
  await assistant.click();
  await page.getByRole('button', { name: 'Đóng' }).click();
  await page.getByRole('button', { name: 'Con ăn hết suất, tự xúc gọn gàng.' }).click();
  await expect(eating).toBeFocused();
  await page.keyboard.type('Con ngũ ngon');
  await assistant.click();
  await page.getByRole('button', { name: 'Sửa lỗi chính tả' }).click();
  await page.getByRole('button', { name: 'Thay thế văn bản' }).click();
  await expect(eating).toHaveValue('Con ăn hết suất, tự xúc gọn gàng.\nCon ngủ ngon');
  await send();

  // The next child has taken the place.
  const told = page.getByText('Đã gửi nhận xét cho');
  await expect(told).toBeVisible();
  await expect(rows.first()).not.toHaveText(first);
  await expect(page.getByRole('button', { name: `Chưa nhận xét ${left - 1}` })).toBeVisible();

  // What she gives up on the way back is gone.
  await rows.first().click();
  await expect(told).toBeHidden({ timeout: 1500 });
  await general.fill('Con rất buồn');
  await page.goBack();
  await page.getByRole('button', { name: 'Hủy' }).click();
  await rows.first().click();
  await expect(general).toHaveValue('');
  await general.fill('Con rất vui');
  await send();

  // All others get the same.
  await page.getByRole('button', { name: 'Nhận xét tất cả' }).click();
  const sheet = page.getByRole('dialog', { name: 'Nhận xét tất cả' });
  await sheet.getByRole('button', { name: `Nhận xét (${left - 2})` }).click();
  await general.fill('Cả lớp đi dã ngoại');
  await send();
  await expect(page.getByText('Không có dữ liệu')).toBeVisible();
  const sent = school.log.filter(({ path }) => path.endsWith('StudentMulti'));
  expect(sent).toHaveLength(3);
});
