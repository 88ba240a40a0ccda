/*
 * Drives the sign-in in a real browser, from the name to the home, along with its side ways:
 * second codes, a choice of school, a first password, a forgotten one. The helpers each take one
 * step and rely on the screen that the step before has left, so a name comes before a password,
 * and a password before a code. Results are read from the page, from the calls that the host
 * received and from the requests in the school's log. A fault is added just before the step whose
 * request it should hit.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './app';
import { tap, tapLinkInFrame } from './on-screen';

const passwordField = (page: Page) => page.getByRole('textbox', { name: 'Mật khẩu', exact: true });
/**
 * The boxes of the row have longer names, such as 'Nhập mã OTP 3'. Without exact the name would
 * match those as well, and a locator that finds several elements throws.
 */
const codeField = (page: Page) => page.getByRole('textbox', { name: 'Nhập mã OTP', exact: true });

/**
 * Loads the app afresh, so what a test has typed before is gone. What follows depends on the
 * account: a password field, the making of a first password, or an alert for a locked one.
 */
async function enterName(page: Page, userName: string) {
  await page.goto('/');
  await page.getByLabel('Tên đăng nhập').fill(userName);
  await tap(page, 'Đăng nhập');
}

async function enterPassword(page: Page, password = 'Matkhau1') {
  await passwordField(page).fill(password);
  await tap(page, 'Đăng nhập');
}

/** Types where the cursor stands already when a code is asked for. */
async function enterCode(page: Page, code: string) {
  // This is the wait as well as the check. The keyboard types into whatever has the focus and
  // waits for no element, so digits sent too soon would be lost.
  await expect(codeField(page)).toBeFocused();
  await page.keyboard.type(code);
}

async function expectHome(page: Page, area: string) {
  await expect(page.getByRole('button', { name: 'Trang chủ' })).toBeVisible();
  await expect(page.locator('html')).toHaveAttribute('data-area', area);
}

interface HostCall {
  method: string;
  values: unknown[];
}

/** What the host has heard of sign-ins: who is in at which school, and with what. */
function signIns(calls: HostCall[]) {
  return calls
    .filter(({ method }) => method === 'ActionLogin')
    .map(({ values }) => {
      // Both values come as JSON text: first the answer to the login, then the request that led to
      // it.
      const [login, request] = values.map((value) => JSON.parse(String(value)));
      return { user: login.User.UserName, school: login.User.TenantName, request };
    });
}

for (const [account, area] of [
  ['teacher', 'classic'],
  ['newer', 'newer'],
  ['manager', 'branch'],
  ['media', 'branch'],
  ['attendance', 'classic'],
  ['noclass', 'classic'],
] as const) {
  test(`"${account}" signs in with the password, into the ${area} area`, async ({ page, host }) => {
    await enterName(page, account);
    await enterPassword(page);
    await expectHome(page, area);
    const calls = await host.calls();
    // The host hears of a password sign-in twice, first with a device and then with null for it.
    // The rest is collected so that a third call fails the test.
    const [first, second, ...more] = signIns(calls);
    const request = { UserName: account, Password: 'Matkhau1' };
    expect(first?.request).toEqual({ ...request, DeviceId: expect.stringMatching(/./) });
    expect(second?.request).toEqual({ ...request, DeviceId: null });
    expect(more).toEqual([]);
    // The index counts all calls from 0 and is -1 if there was none, so the last 'AppModeType'
    // must have at least two calls before it.
    expect(calls.map(({ method }) => method).lastIndexOf('AppModeType')).toBeGreaterThan(1);
  });
}

test('on a phone held sideways nothing lies over the sign-in', async ({ page }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await enterName(page, 'teacher');
  await enterPassword(page);
  await expectHome(page, 'classic');
});

test('the code of the authenticator app opens the home, once it is right', async ({
  page,
  host,
}) => {
  await enterName(page, 'twostep');
  await enterPassword(page);
  // Wrong in its last digit only: Backspace takes the 0 away and the 6 makes it 123456. No button
  // is tapped, as the sixth digit sends the code.
  await enterCode(page, '123450');
  await expect(page.getByText('Mã xác thực không đúng')).toBeVisible();
  await page.keyboard.press('Backspace');
  await page.keyboard.type('6');
  await expectHome(page, 'classic');
  const request = { UserName: 'twostep', Password: 'Matkhau1', DeviceId: null };
  // One entry in all: neither the password alone nor the refused code may reach the host as a
  // sign-in.
  expect(signIns(await host.calls()).map((one) => one.request)).toEqual([request]);
});

test('after a refused code the next one goes out as a whole, typed or put in by the keyboard', async ({
  page,
  school,
}) => {
  await enterName(page, 'twostep');
  await enterPassword(page);
  // Reads the log anew at each call, so that polling sees requests which arrive later.
  const codes = () =>
    school.log
      .filter(({ path }) => path.endsWith('loginwithotp'))
      .map(({ body }) => (body as { Code: string }).Code);
  await expect(codeField(page)).toBeFocused();
  // 654321 ends in 1 and 123455 begins with it; that one ends in 5, as 567890 begins. A digit
  // equal to the one already in the box must still count as the start of a new code.
  const refused = ['654321', '123455', '567890'];
  // Each begins with the digit on which the cursor stands.
  for (const [index, code] of refused.entries()) {
    // The first is an old one that the keyboard offers.
    await (index === 0 ? page.keyboard.insertText(code) : page.keyboard.type(code));
    // Compares the whole list, so a code sent in part or twice fails here. In the second round it
    // must be exactly the first two.
    await expect.poll(codes).toEqual(refused.slice(0, index + 1));
    // What is typed sooner is a finger that slips.
    await page.waitForTimeout(400);
  }
  // Back from the app that has made the next one, she taps into the row.
  await page.getByRole('textbox', { name: 'Nhập mã OTP 3' }).click();
  await page.keyboard.type('123456');
  await expectHome(page, 'classic');
  expect(codes()).toEqual([...refused, '123456']);
});

test('a code by phone is spoken of only once it was sent, and can be too old', async ({
  page,
  school,
}) => {
  await enterName(page, 'twostep');
  await enterPassword(page);
  await tap(page, 'Thử cách khác');
  // This fault hits one request: the first tap fails, and the same tap below gets through.
  school.faults.add({ path: 'sendotp', status: 500 });
  const byPhone = page.getByRole('button', { name: 'Nhận qua số điện thoại' });
  await byPhone.tap();
  await expect(page.getByText('Có lỗi xảy ra, vui lòng thử lại')).toBeVisible();
  await expect(page.getByText('được gửi đến')).toBeHidden();
  await byPhone.tap();
  await expect(page.getByText('được gửi đến số điện thoại')).toBeVisible();
  // The countdown runs on while the test looks, hence three values.
  await expect(page.getByText(/Gửi lại mã sau (60|59|58)s/)).toBeVisible();

  // Sends a code dated to the start of 1970, so 123456 is refused as too old. The same digits pass
  // below, once a new code has been asked for.
  school.users.find(({ account }) => account.twoStep)?.sendCode(new Date(0));
  await enterCode(page, '123456');
  await expect(page.getByText('Mã xác thực đã hết hạn')).toBeVisible();
  await tap(page, 'Thử cách khác');
  await byPhone.tap();
  await enterCode(page, '123456');
  await expectHome(page, 'classic');
});

test('who works at several schools chooses one', async ({ page, host }) => {
  await enterName(page, 'schools');
  await enterPassword(page);
  await expect(page.locator('[aria-current=true]')).toHaveCount(0);
  await page.getByRole('button', { name: 'Mầm non Sao Mai' }).tap();
  await expectHome(page, 'branch');
  const [first, second] = signIns(await host.calls());
  // The first report carries the chosen school and a token, the second the name and password. The
  // token has to come without its 'Bearer' prefix.
  expect(first?.request).toMatchObject({ TenantName: 'Mầm non Sao Mai' });
  expect(first?.request.Token).not.toContain('Bearer');
  expect(second).toEqual({
    user: 'schools',
    school: 'Mầm non Sao Mai',
    request: { UserName: 'schools', Password: 'Matkhau1', DeviceId: null },
  });
});

test('the first sign-in sets a password and activates the account', async ({
  page,
  school,
  host,
}) => {
  await enterName(page, 'first');
  await page.getByPlaceholder('Tạo mật khẩu').fill('Matkhau2');
  // One character short of 'Matkhau2', which is enough for the message and keeps the button
  // disabled.
  await page.getByPlaceholder('Nhập xác nhận mật khẩu').fill('Matkhau');
  await expect(page.getByText('Xác nhận mật khẩu phải trùng khớp')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Xác nhận' })).toBeDisabled();
  await page.getByPlaceholder('Nhập xác nhận mật khẩu').fill('Matkhau2');
  school.faults.add({ path: 'sendotp', status: 500 });
  await tap(page, 'Xác nhận');
  await expect(page.getByText('Có lỗi xảy ra, vui lòng thử lại')).toBeVisible();
  await expect(page.getByText('đã được gửi')).toBeHidden();
  await tap(page, 'Gửi lại');
  await expect(page.getByText(/Mã hết hạn sau \d+s/)).toBeVisible();

  // The finger slips, and presses the last digit twice.
  await enterCode(page, '1234500');
  // Here the code waits for this button, unlike at the two-step sign-in. The row holds 123450 in
  // spite of the seventh key, so mending the last digit gives 123456.
  await tap(page, 'Gửi');
  await expect(page.getByText('Mã xác thực không đúng vui lòng nhập lại')).toBeVisible();
  await page.getByLabel('Nhập mã OTP 6').press('Backspace');
  // The refusal goes as soon as a digit is taken away, not only after the next try.
  await expect(page.getByText('Mã xác thực không đúng vui lòng nhập lại')).toBeHidden();
  await page.keyboard.type('6');
  await tap(page, 'Gửi');
  await expect(page.getByText('Bạn có thể sử dụng tài khoản first')).toBeVisible();
  await expectHome(page, 'newer');
  const request = { UserName: 'first', Password: 'Matkhau2', DeviceId: null };
  expect(signIns(await host.calls()).map((one) => one.request)).toEqual([request]);
});

test('one tap leads back from a weak password, though its rules fold away above', async ({
  page,
}) => {
  await enterName(page, 'first');
  await page.getByPlaceholder('Tạo mật khẩu').tap();
  await page.keyboard.type('yếu');
  await tap(page, 'Quay lại đăng nhập');
  await expect(page.getByPlaceholder('Tạo mật khẩu')).toBeHidden();
});

for (const { account, code } of [
  { account: 'teacher', code: '123456' },
  { account: 'noclass', code: '1234' },
]) {
  test(`"${account}" has forgotten the password and sets another`, async ({ page }) => {
    await enterName(page, account);
    await tap(page, 'Quên mật khẩu?');
    const name = page.getByLabel('Tên đăng nhập, sdt, email');
    await expect(name).toHaveValue(account);
    // As phones write numbers that they fill in.
    await name.fill([...account].join(' '));
    await tap(page, 'Tiếp tục');
    // As long as the account's own code: for 'noclass' it is 9999, four digits like 1234.
    await enterCode(page, '999999'.slice(0, code.length));
    await expect(page.getByText('Mã xác thực không đúng')).toBeVisible();
    // Its check of the focus also proves that a refusal puts the cursor back for another try.
    await enterCode(page, code);
    await page.getByPlaceholder('Nhập mật khẩu mới').fill('Matkhau2');
    await page.getByPlaceholder('Nhập lại mật khẩu mới').fill('Matkhau2');
    await tap(page, 'Xác thực');
    await expect(page.getByText('Đổi mật khẩu thành công!')).toBeVisible();

    // Without exact this would also match the label of the page before, 'Tên đăng nhập, sdt,
    // email'.
    await page.getByLabel('Tên đăng nhập', { exact: true }).fill(account);
    await tap(page, 'Đăng nhập');
    await enterPassword(page, 'Matkhau2');
    await expectHome(page, 'classic');
  });
}

test('after the sign-in, a school that does not answer can be tried again or left', async ({
  page,
  school,
}) => {
  // Two failures: one right after the sign-in, one after 'Thử lại'. The third request, after
  // signing out and in again, is answered.
  school.faults.add({ path: 'DbOptions', status: 503, times: 2 });
  await enterName(page, 'teacher');
  await enterPassword(page);
  await tap(page, 'Thử lại');
  await tap(page, 'Đăng xuất');
  // Only the password is entered, since signing out keeps the name.
  await enterPassword(page);
  await expectHome(page, 'classic');
});

test('going back waits for the answer under way', async ({ page, school }) => {
  await enterName(page, 'teacher');
  await tap(page, 'Quên mật khẩu?');
  school.faults.add({ path: 'Forgot', delay: 1000 });
  // Set up before the tap, since a response that came before the wait began would be missed.
  const answer = page.waitForResponse(/Forgot/);
  await tap(page, 'Tiếp tục');
  // Pressed while the answer is still held back for a second. The code page must open all the
  // same, and only the next step back leads to the name.
  await page.goBack();
  await answer;
  await expect(codeField(page)).toBeFocused();
  await page.goBack();
  await expect(page.getByLabel('Tên đăng nhập', { exact: true })).toHaveValue('teacher');
});

test('a locked account is told so below its name', async ({ page }) => {
  await enterName(page, 'locked');
  await expect(page.getByRole('alert')).toHaveText(/^Tài khoản đã bị khoá/);
  await expect(passwordField(page)).toBeHidden();
});

test('after a wrong password or a lost connection the next try needs no new typing', async ({
  page,
  school,
}) => {
  await enterName(page, 'teacher');
  await enterPassword(page, 'Matkhau');
  await expect(page.getByText('Tài khoản hoặc mật khẩu không đúng')).toBeVisible();
  await expect(passwordField(page)).toHaveValue('Matkhau');
  await passwordField(page).fill('Matkhau1');
  school.faults.add({ path: 'accounts/login', cut: true });
  await tap(page, 'Đăng nhập');
  await expect(page.getByText('Có lỗi xảy ra, vui lòng liên hệ Tavo!')).toBeVisible();
  // Nothing is filled in before this tap: the password has to outlast the lost connection.
  await tap(page, 'Đăng nhập');
  await expectHome(page, 'classic');
});

test('the identity service’s own page closes once it offers to sign in', async ({ page }) => {
  // Has to be in place before the page is loaded, because the settings come inside its HTML.
  await page.route('/', async (route) => {
    const response = await route.fetch();
    const html = await response.text();
    // Quotes are escaped in that HTML, so both the pattern and what replaces it must write them as
    // &quot;.
    const recovery = '&quot;recovery&quot;:&quot;/identity&quot;';
    await route.fulfill({
      response,
      body: html.replace(/&quot;recovery&quot;:&quot;&quot;/, recovery),
    });
  });
  await page.route('/identity?*', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<a href="/account/login?done">Xong</a>' }),
  );
  await page.goto('/');
  await page.getByLabel('Tên đăng nhập').fill('lan&co');
  const asked = page.waitForRequest(/identity/);
  await tap(page, 'Quên mật khẩu?');
  // The & in 'lan&co' must arrive as %26, or it would end the parameter after 'lan'.
  expect((await asked).url()).toMatch(/\?&username=lan%26co$/);
  await tapLinkInFrame(page);
  await expect(page.locator('iframe')).toHaveCount(0);
  await expect(page.getByLabel('Tên đăng nhập')).toHaveValue('lan&co');
});

test('passwords, codes and tokens stay out of log, address and storage', async ({ page }) => {
  const log: string[] = [];
  // Listens before the first load, so that early messages are caught too.
  page.on('console', (message) => log.push(message.text()));
  await page.route('/', async (route) => {
    const response = await route.fetch();
    // Switches the logging of requests on; $1 puts back the part before the value.
    const html = (await response.text()).replace(/(logRequests&quot;:)false/, '$1true');
    await route.fulfill({ response, body: html });
  });
  await enterName(page, 'twostep');
  await enterPassword(page);
  await enterCode(page, '123456');
  await expectHome(page, 'classic');
  // Spread into a plain object, which can be handed from the browser to the test.
  const stored = await page.evaluate(() => ({ ...localStorage }));
  const secrets = ['Matkhau1', '123456'];
  // Proves that requests were logged at all. With an empty log the checks below would pass without
  // meaning anything.
  expect(log.join()).toContain('accounts/loginwithotp');
  for (const secret of [...secrets, JSON.parse(stored['app.tokenKey'] ?? '')]) {
    expect(log.some((line) => line.includes(secret))).toBe(false);
  }
  // The token is left out here, as it was itself read from the storage; only the log must be free
  // of it.
  for (const secret of secrets) {
    expect(JSON.stringify(stored).includes(secret)).toBe(false);
    expect(page.url().includes(secret)).toBe(false);
  }
});
