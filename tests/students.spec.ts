/*
 * Walks through the records of children as a teacher does. The first test searches for a child,
 * checks the link to its mother's phone and uploads a picture; the second steps from child to
 * child and watches which part of the page stays in sight. Both work on the topmost page, since
 * earlier ones may remain beneath it.
 */
import { expect, test } from './app';
import { sheet, tap, top } from './on-screen';

test('a teacher finds a child, calls its mother and changes its picture', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const [child] = first.childrenOf(first.classrooms[0]?.ClassroomId ?? '');
  if (!child) throw new Error('No child');
  await signIn('newer');
  await page.goto('/');
  await page.getByRole('button', { name: 'Tính năng' }).tap();
  await tap(top(page), 'Hồ sơ trẻ');
  await tap(top(page), 'Tìm kiếm');
  // Capitals without accents must find the name as it is written in the records.
  await page.keyboard.type('NGUYEN MINH ANH');
  // A locator looks the row up anew at each use, so it still works after the way back from the
  // child.
  const row = top(page).getByRole('button', { name: child.FullName });
  await expect(row).toHaveCount(1);
  await row.tap();

  const mother = top(page).getByRole('link', { name: child.Family[0]?.PhoneNumber ?? '' });
  await expect(mother).toHaveAttribute('href', `tel:${child.Family[0]?.PhoneNumber}`);
  // Awaited before the taps that open it, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser');
  await tap(top(page), 'Đổi ảnh đại diện');
  await tap(sheet(page), 'Tải lên từ điện thoại');
  // A screenshot serves as a real PNG, with no picture file needed.
  const buffer = await page.screenshot();
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  await page.getByRole('button', { name: 'Lưu ảnh đại diện' }).tap();
  await expect(page.getByText('Cập nhật ảnh thành công!')).toBeVisible();
  await page.goBack();
  await expect(row.locator('img')).toHaveAttribute('src', new RegExp(child.StudentAvatar));
});

test('one steps through the records of a class; the header gives way to what is read', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(top(page), 'Hồ sơ trẻ');
  await tap(top(page), /Trần Minh Khôi/);
  await top(page).getByRole('tab', { name: 'Nhận xét' }).tap();
  const week = top(page).getByText(/^Tuần \d - Tháng/);
  const thisWeek = await week.textContent();
  await week.locator('..').locator('..').getByRole('button', { name: 'Trước' }).tap();
  await expect(week).not.toHaveText(thisWeek ?? '');
  const lastWeek = await week.textContent();

  const picture = top(page).locator('header img').first();
  await page.mouse.move(195, 700);
  await page.mouse.wheel(0, 2000);
  await expect(picture).not.toBeInViewport();
  await tap(top(page), 'Sau');
  await expect(top(page).getByText('Lê Đức Anh').first()).toBeVisible();
  // The next child opens at the week chosen for the one before, not at the current one.
  await expect(week).toHaveText(lastWeek ?? '');
  await expect(picture).not.toBeInViewport();
  // In large text the headers differ much in height.
  await page.evaluate(() => {
    document.documentElement.style.fontSize = '200%';
  });
  for (let steps = 0; steps < 8; steps++) await tap(top(page), 'Sau');
  await expect(top(page).locator('a[href^="tel:"]').last()).not.toBeInViewport();
  // The first turns reach the top of the comments.
  await expect(async () => {
    // Each attempt scrolls up again and gives the picture half a second, until it comes into view.
    await page.mouse.wheel(0, -2000);
    await expect(picture).toBeInViewport({ timeout: 500 });
  }).toPass();
});
