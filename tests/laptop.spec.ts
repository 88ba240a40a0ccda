/*
 * Uses the app as on a laptop: a wide, low window with a mouse and without touch. One test signs
 * in by the form and marks a child for each kind of account, and the other moves the focus as a
 * keyboard would. Clicks therefore take the place of taps.
 */
import { expect, test } from './app';
import { button, top } from './on-screen';

test.use({ viewport: { width: 1366, height: 680 }, hasTouch: false, isMobile: false });

for (const { account, area } of [
  { account: 'teacher', area: 'classic' },
  { account: 'newer', area: 'newer' },
  { account: 'manager', area: 'branch' },
]) {
  test(`with the mouse of a laptop "${account}" signs in and marks a child`, async ({
    page,
    school,
  }) => {
    await page.goto('/');
    await page.getByLabel('Tên đăng nhập').fill(account);
    await button(page, 'Đăng nhập').click();
    await page.getByRole('textbox', { name: 'Mật khẩu' }).fill('Matkhau1');
    await button(page, 'Đăng nhập').click();
    await button(page, 'Trang chủ').waitFor();
    await expect(page.locator('html')).toHaveAttribute('data-area', area);

    // The classic home shows attendance directly; elsewhere it is among the features.
    if (area !== 'classic') await button(page, 'Tính năng').click();
    const attendance = button(page, 'Điểm danh');
    await expect(attendance).toBeInViewport({ ratio: 1 });
    await attendance.click();
    const children = top(page).getByRole('article');
    await button(children.first(), 'Đi học').click();
    // One click may send just one request.
    await expect
      .poll(() => school.log.filter(({ path }) => path.endsWith('StatusInClass')))
      .toHaveLength(1);
    // As on a phone: higher than wide.
    const shape = await top(page).boundingBox();
    expect(shape?.width).toBeLessThan(shape?.height ?? 0);
  });
}

test('the floating tabs cover nothing that the keyboard comes to', async ({ page, signIn }) => {
  await signIn('newer');
  await page.goto('/');
  await button(page, 'Tính năng').click();
  // The gap between the feature's lower edge and the tabs: a feature at 600, 80 high, with tabs at
  // 640 gives -40, an overlap. A missing box gives NaN, which passes neither comparison.
  const edges = async () => {
    const feature = await button(page, 'Nhận xét').boundingBox();
    const tab = await button(page, 'Trang chủ').boundingBox();
    return feature && tab ? tab.y - feature.y - feature.height : Number.NaN;
  };
  // The tabs must cover the feature at first, or the focus would have nothing to put right.
  expect(await edges()).toBeLessThan(0);
  await button(page, 'Nhận xét').focus();
  await expect.poll(edges).toBeGreaterThan(0);
});
