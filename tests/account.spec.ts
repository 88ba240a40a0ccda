/*
 * Plays through a person's dealings with an account in the browser: changing school, role, class,
 * password and picture, accepting terms, reading help and policies. Where signIn is used, it runs
 * before page.goto, because the session has to be in place when the app opens; the test on the
 * terms signs in by hand instead. The school fixture answers as the service, and a fault is added
 * to it just ahead of the step whose request should meet it. What the app tells the application
 * around it is read back through host.calls().
 */
import type { Page } from '@playwright/test';
import { expect, test } from './app';
import { button, sheet, tap } from './on-screen';

const menu = (page: Page) => page.getByRole('dialog', { name: 'Thiết lập' });
const area = (page: Page) => page.locator('html');

test('another school and another role open the right home; a refusal changes nothing', async ({
  page,
  school,
  signIn,
  host,
}) => {
  await signIn('schools');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await menu(page).getByRole('button', { name: 'Mầm non Hoa Sen' }).tap();
  const refusal = { Error: '101', Message: 'Trường đã khoá' };
  // One request has to use this fault up, as the same tap on the same school goes through a few
  // lines below.
  school.faults.add({ path: 'loginwithtenant', status: 422, body: refusal });
  await tap(page, 'Mầm non Sao Mai');
  await expect(page.getByText('Trường đã khoá')).toBeVisible();
  await expect(area(page)).toHaveAttribute('data-area', 'newer');

  await tap(page, 'Mầm non Sao Mai');
  await expect(area(page)).toHaveAttribute('data-area', 'branch');
  await expect(page.getByText('Tổng số bé: 40')).toBeVisible();
  await tap(page, 'Thiết lập');
  await expect(menu(page)).toContainText('Mầm non Sao Mai');
  await menu(page).getByText('Giáo viên', { exact: true }).tap();
  await expect(area(page)).toHaveAttribute('data-area', 'newer');
  await expect(page.getByRole('heading', { name: 'Toàn trường' })).toBeVisible();
  await tap(page, 'Thiết lập');
  await menu(page).getByText('Quản lý', { exact: true }).tap();
  await expect(area(page)).toHaveAttribute('data-area', 'branch');

  // Keeps the first value of each call of this method, in the order in which the host got them.
  const told = async (method: string) =>
    (await host.calls()).filter((call) => call.method === method).map(({ values }) => values[0]);
  // One value for each home in turn: newer, branch, newer, branch. The refused school must add
  // none, and polling allows for a message still on its way.
  await expect.poll(() => told('AppModeType')).toEqual(['2', '3', '2', '3']);
  expect(await told('ActionLogin')).toHaveLength(1);
});

test('another class shows on the home, and the floating bar makes room for the menu', async ({
  page,
  signIn,
}) => {
  await signIn('newer');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await expect(page.locator('nav').last()).toBeHidden();
  await menu(page).getByRole('button', { name: 'Lớp Mầm 1' }).tap();
  await tap(page, 'Lớp Chồi 1');
  await expect(page.getByRole('heading', { name: 'Lớp Chồi 1' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Trang chủ' })).toBeVisible();
});

test('a new password opens the account after signing out', async ({ page, school, signIn }) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await tap(page, 'Đổi mật khẩu');
  await page.getByLabel('Mật khẩu hiện tại').fill('Matkhau1');
  // The keyboard's own button leads from field to field.
  await page.keyboard.press('Enter');
  // Types into whatever has the focus, so the password lands in the next field only if Enter has
  // moved on.
  await page.keyboard.type('Matkhau2');
  await page.keyboard.press('Enter');
  await page.keyboard.type('Matkhau2');
  await tap(page, 'Lưu thay đổi');
  await expect(page.getByText('Đổi mật khẩu thành công')).toBeVisible();

  // The request fails, yet signing out has to reach the sign-in page and empty the storage all the
  // same.
  school.faults.add({ path: 'Devices', method: 'DELETE', status: 500 });
  await tap(page, 'Đăng xuất');
  await tap(page, 'Đồng ý');
  await expect(page.getByLabel('Tên đăng nhập')).toHaveValue('teacher');
  const left = await page.evaluate(() => Object.keys(localStorage).toSorted());
  // The pattern isn't anchored, so a key that merely contains one of the three names may stay; one
  // more key besides fails the test.
  expect(left.filter((key) => !/cacheUsername|deviceId|isFirstShowIntro/.test(key))).toEqual([]);

  await page.getByLabel('Mật khẩu', { exact: true }).fill('Matkhau2');
  await tap(page, 'Đăng nhập');
  await expect(page.getByRole('button', { name: 'Trang chủ' })).toBeVisible();
});

test('a new picture shows at once, and after a reload', async ({ page, signIn }) => {
  await signIn('newer');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  const picture = menu(page).getByRole('button', { name: 'Đổi ảnh đại diện' }).locator('img');
  const before = await picture.last().getAttribute('src');
  // Listened for before the tap, since an event that comes before the wait begins would be missed.
  const chooser = page.waitForEvent('filechooser');
  await tap(page, 'Đổi ảnh đại diện');
  await tap(sheet(page), 'Tải lên từ điện thoại');
  const png = await page.screenshot();
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: png });
  await tap(page, 'Lưu ảnh đại diện');
  await expect(page.getByText('Cập nhật ảnh thành công!')).toBeVisible();
  await expect(picture.last()).not.toHaveAttribute('src', before ?? '');
  const after = await picture.last().getAttribute('src');
  await page.reload();
  await tap(page, 'Thiết lập');
  // The locator looks the image up anew after the reload, so an equal address means that the
  // change outlived the page.
  await expect(picture.last()).toHaveAttribute('src', after ?? '');
});

test('changed terms are asked for after the sign-in, until they are accepted', async ({ page }) => {
  await page.goto('/');
  await page.getByLabel('Tên đăng nhập').fill('agreement');
  await tap(page, 'Đăng nhập');
  await page.getByLabel('Mật khẩu', { exact: true }).fill('Matkhau1');
  await tap(page, 'Đăng nhập');
  const question = page.getByRole('dialog', { name: /^Xác nhận Chính sách quyền riêng tư và/ });
  await expect(question).toBeVisible();
  const popup = page.waitForEvent('popup');
  await question.getByRole('link', { name: 'Thỏa thuận sử dụng' }).tap();
  await expect((await popup).getByRole('heading', { name: 'Thỏa thuận sử dụng' })).toBeVisible();
  // Going back must not count as an answer: the next step needs the question still open.
  await page.goBack();
  await question.getByRole('button', { name: 'Xác nhận' }).tap();
  await expect(question).toBeHidden();

  const answer = page.waitForResponse(/Agreements$/);
  await page.reload();
  await answer;
  // toBeHidden is content at once with a dialog that hasn't come yet, so a late question gets 2.5
  // seconds to show itself first.
  await page.waitForTimeout(2500);
  await expect(question).toBeHidden();
});

test('a version that is no longer supported leaves only the way to the new one', async ({
  page,
  school,
}) => {
  school.faults.add({ path: 'NewVersion', body: { IsForceUpdate: true } });
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'NÂNG CẤP PHIÊN BẢN MỚI' })).toBeVisible();
  await page.goBack();
  const prompt = page.locator('section').last();
  // A list asks for exactly as many buttons as it has texts, so a second button beside this one
  // would fail.
  await expect(prompt.getByRole('button')).toHaveText(['Cập nhật ngay']);
});

test('the help on lost connections opens without one, beside the news feed of the host', async ({
  page,
  context,
  signIn,
  host,
}) => {
  await page.clock.install();
  await signIn('teacher');
  await page.goto('/');
  // After a while the app fetches what can't be fetched any more when it is wanted.
  await page.clock.runFor(5000);
  await page.waitForLoadState('networkidle');
  await tap(page, 'Bảng tin');
  await context.setOffline(true);
  await page.clock.runFor(16_000);
  const help = await button(page, 'Tham khảo hướng dẫn').boundingBox();
  // The host's values are parsed once by the fixture already; the first one here is itself a JSON
  // text and needs a second parse.
  const topOfFeed = async () => {
    const shown = (await host.calls()).findLast(({ method }) => method === 'showNewsFeedView');
    return JSON.parse(shown?.values[0] as string).y;
  };
  // With the button at 300 and 40 high, the feed must begin below 340. Without a box the bound is
  // Infinity, so a missing button can't pass.
  await expect.poll(topOfFeed).toBeGreaterThan((help?.y ?? Infinity) + (help?.height ?? 0));
  await tap(page, 'Tham khảo hướng dẫn');
  await expect(page.getByRole('heading', { name: '3. Cách giải quyết' })).toBeVisible();
  // A picture that could not be loaded has a natural width of 0. With the connection gone, three
  // times true means that all three were fetched beforehand.
  const drawn = page
    .locator('article img')
    .evaluateAll((pictures) =>
      pictures.map((picture) => (picture as HTMLImageElement).naturalWidth > 0),
    );
  expect(await drawn).toEqual([true, true, true]);
});

test('the storage policy shows in the page, with a way out', async ({ page, signIn }) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await tap(page, 'Chính sách lưu trữ video/ảnh');
  const policy = page.frameLocator('iframe').getByRole('heading');
  await expect(policy).toHaveText('Chính sách lưu trữ video/ảnh');
  const popup = page.waitForEvent('popup');
  await tap(page, 'Mở trong trình duyệt');
  await expect((await popup).getByRole('heading')).toHaveText('Chính sách lưu trữ video/ảnh');
});

test('feedback says so when no application takes the e-mail', async ({ page, signIn }) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await tap(page, 'Góp ý với nhà phát triển');
  await expect(page.getByText('Bạn không thể gửi phản hồi từ thiết bị này')).toBeVisible();
});
