/*
 * Checks what happens when the service sets a password but its answer never arrives. Each test
 * plants faults, taps through a page controller and then looks at the message, the open pages and
 * how often the change was sent. The rule behind them is that a password which was set must not be
 * set again; a sign-in with it finds out.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { ConfirmOtpSecurityUpgradeController } from './activation/activation-page';
import { ConfirmNewPasswordController } from './recovery/end-page';
import { startRecovery, verifyRecoveryCode } from './recovery/requests';

/**
 * The two messages must stay apart: this one says that the change may have been made, the other
 * that it failed.
 */
const unclear = 'Có lỗi xảy ra, chưa rõ đã ghi nhận hay chưa';
const failed = 'Có lỗi xảy ra, vui lòng liên hệ Tavo!';

function atSignIn() {
  const test = testApp();
  // The page at the bottom, to which the controllers return when they are done.
  void test.app.navigator.open('/login');
  const pages = () => test.app.navigator.pages.map(({ name }) => name);
  const sent = (path: string) => test.school.log.filter((one) => one.path.endsWith(path)).length;
  return { ...test, pages, sent };
}

/** Somebody's first password, with the code that makes it valid. */
async function activate() {
  const test = atSignIn();
  const page = new ConfirmOtpSecurityUpgradeController(test.app, {
    UserName: 'first',
    Password: 'Matkhau2',
    ConfirmPassword: 'Matkhau2',
    Code: null,
    CheckAccountCode: '130',
  });
  // Has to come before `changeCode`, because sending a code empties the field.
  await page.sendCode();
  page.changeCode('123456');
  return { ...test, page };
}

test('a first password whose answer was lost lets her in, and is set once', async () => {
  const { app, school, page, pages, sent } = await activate();
  // Two things go wrong in one tap: the answer to the activation is cut off, and the sign-in meant
  // to clear it up gets a 503. The outcome stays open, so the second tap tries the sign-in again.
  school.faults.add({ path: 'accounts/active', cut: true });
  school.faults.add({ path: 'accounts/login', status: 503 });
  await page.activate();
  expect(app.toasts.toast?.text).toBe(unclear);
  await page.activate();
  expect(app.session.isLoggedIn).toBe(true);
  expect(pages()).toEqual(['/bridgeScreenChangeMode']);
  expect(await app.platform.passwords.read('first')).toBe('Matkhau2');
  // The second tap got in without another activation.
  expect(sent('accounts/active')).toBe(1);
});

test('the sign-in that finds it may ask for a code first', async () => {
  const { app, school, page, pages } = await activate();
  school.faults.add({ path: 'accounts/active', cut: true });
  // A question for a code is asked only of a right password, so it proves the change as well as a
  // full sign-in does.
  const question = { Error: '122', Data: { Token: 'two steps' } };
  school.faults.add({ path: 'accounts/login', status: 422, body: question });
  await page.activate();
  // The sign-in page lies below the question, which shows that the return to the first page came
  // before the question was opened.
  expect(pages()).toEqual(['/login', '/confirmOTPTwoVerify']);
  expect(app.toasts.toast?.kind).toBe('success');
});

test('one that never reached the service can be sent again', async () => {
  const { app, school, page } = await activate();
  school.faults.add({ path: 'accounts/active', status: 504 });
  await page.activate();
  // Here the message is the plain failure, and the second tap gets the user in from the same page
  // and with the same code.
  expect(app.toasts.toast?.text).toBe(failed);
  await page.activate();
  expect(app.session.isLoggedIn).toBe(true);
});

// The three accounts differ in how a sign-in ends: at once, with a question for a code, or with a
// choice of school. All three count as proof of the new password.
test.each(['teacher', 'twostep', 'schools'])(
  'a new password of %s in place of a forgotten one holds, too, and is set once',
  async (userName) => {
    const { app, school, pages, sent } = atSignIn();
    const { TransactionID } = await startRecovery(app.service, userName);
    // A new password needs the verified result of this step, so the test goes through the recovery
    // up to here.
    const verified = await verifyRecoveryCode(app.service, TransactionID, '123456');
    const page = new ConfirmNewPasswordController(app, { userName, verified });
    page.entry.change('Matkhau2');
    page.entry.changeRepetition('Matkhau2');
    school.faults.add({ path: 'Reset', cut: true });
    school.faults.add({ path: 'accounts/login', status: 503 });
    await page.save();
    expect(app.toasts.toast?.text).toBe(unclear);
    await page.save();
    expect(app.toasts.toast?.text).toBe('Đổi mật khẩu thành công!');
    // Unlike an activation, this ends at the sign-in page, even though the password was proved by
    // a sign-in.
    expect(pages()).toEqual(['/login']);
    expect(sent('Reset')).toBe(1);
  },
);
