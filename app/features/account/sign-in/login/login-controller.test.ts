/*
 * Drives the sign-in controller without its page, against the test app's service. `openLogin`
 * prepares what an earlier user left behind, starts the controller and replaces navigation by a
 * spy, so the tests read which page would open and what was sent. Most sign-ins take two submits:
 * the first checks the name, the second sends the password.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { LoginController } from './login-controller';

/** The sign-in as it opens where somebody has signed in before. */
async function openLogin(remembered = { userName: '', password: '' }) {
  const test = testApp();
  // Name and password must be stored first: the constructor reads the one and `start` the other.
  test.app.storage.write('cacheUsername', remembered.userName);
  await test.app.platform.passwords.write(remembered.userName, remembered.password);
  // No page is really opened; the calls are merely recorded.
  const open = vi.spyOn(test.app.navigator, 'open').mockResolvedValue(undefined);
  const login = new LoginController(test.app);
  await login.start();
  return {
    ...test,
    login,
    opened: () => open.mock.calls.map(([name]) => name),
    sent: () => test.school.log.map(({ body }) => body),
  };
}

// The codes come as strings and have to be among those in `UNFINISHED`; otherwise the controller
// would show an error below the name.
test.each(['104', '106', '130', '131', '132', '143', '200', '202'])(
  'an account with the code %s gets its first password',
  async (ErrorCode) => {
    const { login, school, opened } = await openLogin();
    school.faults.add({ path: 'checkaccount', body: { ErrorCode } });
    login.changeUserName('lan');
    await login.submit();
    expect(opened()).toEqual(['/firstChangePassword']);
  },
);

const unknown = 'chưa được cấp tài khoản vào phần mềm.';
const failed = 'Có lỗi xảy ra, vui lòng thử lại';
// The first name loses its spaces and then reads as a number, so the text speaks of a phone
// number; an address doesn't, so it speaks of an email. The last two rows have no message from the
// service and fall back to the general one.
test.each([
  {
    name: '0912 345 678',
    answer: { body: { ErrorCode: '204' } },
    error: `Số điện thoại ${unknown}`,
  },
  { name: 'lan@school.vn', answer: { body: { ErrorCode: '204' } }, error: `Email ${unknown}` },
  { name: 'lan', answer: { body: { ErrorCode: '101', Message: 'Đã khoá' } }, error: 'Đã khoá' },
  { name: 'lan', answer: { body: { ErrorCode: '101' } }, error: failed },
  { name: 'lan', answer: { cut: true }, error: failed },
])('what speaks against $name stands below it: $error', async ({ name, answer, error }) => {
  const { login, school, app } = await openLogin();
  school.faults.add({ path: 'checkaccount', ...answer });
  login.changeUserName(name);
  await login.submit();
  expect(login.loginErrorText).toContain(error);
  expect(login.passwordStep).toBe(false);
  expect(app.toasts.toast).toBeUndefined();
  // One more character is enough to clear the error, since it spoke of another name.
  login.changeUserName(`${name}1`);
  expect(login.loginErrorText).toBe('');
});

test('what spoke against a name is gone once the next check has found it', async () => {
  const { login, school } = await openLogin();
  // This fault is used up by the first submit, so the second gets a real answer.
  school.faults.add({ path: 'checkaccount', cut: true });
  login.changeUserName('teacher');
  await login.submit();
  await login.submit();
  expect(login).toMatchObject({ passwordStep: true, loginErrorText: '' });
});

test('a remembered password signs in at once, but only for the user that it belongs to', async () => {
  const remembered = { userName: 'teacher', password: 'Matkhau1' };
  const first = await openLogin(remembered);
  await first.login.submit();
  // The very first request already carries the password: with a remembered one, the check of the
  // name is left out.
  expect(first.sent()[0]).toMatchObject({ UserName: 'teacher', Password: 'Matkhau1' });
  expect(first.app.session.isLoggedIn).toBe(true);

  const second = await openLogin(remembered);
  // The password of 'teacher' must neither open the password step for 'newer' nor be filled in
  // there.
  second.login.changeUserName('newer');
  expect(second.login.passwordStep).toBe(false);
  await second.login.submit();
  expect(second.login).toMatchObject({ passwordStep: true, password: '' });
  // The check has also blanked what is stored under the new name.
  expect(await second.app.platform.passwords.read('newer')).toBe('');
});

test.each([
  { account: 'twostep', opens: '/confirmOTPTwoVerify' },
  { account: 'schools', opens: '/tenant' },
])('$account goes on to $opens with the account remembered', async ({ account, opens }) => {
  const { login, app, calls, opened } = await openLogin();
  login.changeUserName(account);
  await login.submit();
  login.changePassword('Matkhau1');
  await login.submit();
  // Both accounts are refused at first although the password is right, and the refusal is turned
  // into the next page. The password is stored all the same, before that page opens.
  expect(opened()).toEqual([opens]);
  expect(app.storage.read('cacheUsername')).toBe(account);
  expect(await app.platform.passwords.read(account)).toBe('Matkhau1');
  expect(calls).toEqual([]);
});

// The code '143' leads to a first password when the name is checked, but here it is an ordinary
// failure. The row with 'rubbish' has data that can't be parsed, so no page can be opened from it.
test.each([
  { answer: { status: 422, body: { Error: '102' } }, told: 'Tài khoản hoặc mật khẩu không đúng' },
  { answer: { status: 422, body: { Error: '143' } }, told: failed },
  { answer: { status: 422, body: { Error: '122', Data: 'rubbish' } }, told: failed },
  { answer: { cut: true }, told: 'Có lỗi xảy ra, vui lòng liên hệ Tavo!' },
])('a sign-in that fails says "$told" and keeps what was typed', async ({ answer, told }) => {
  const { login, school, app } = await openLogin({ userName: 'teacher', password: 'Matkhau1' });
  school.faults.add({ path: 'accounts/login', ...answer });
  await login.submit();
  expect(app.toasts.toast?.text).toBe(told);
  expect(login).toMatchObject({ userName: 'teacher', password: 'Matkhau1' });
  // The fault is spent, and the kept input is enough to get in without typing again.
  await login.submit();
  expect(app.session.isLoggedIn).toBe(true);
});
