/*
 * Tests the form for a new password against the simulated school of testApp. Each case fills in a
 * form through openForm, saves, and compares three things: the requests that reached the log, the
 * password remembered on the platform, and the toast or the closed page. Faults added to the
 * school stand for lost answers, refusals and an ended session.
 */
import { describe, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { ChangePasswordController } from './change-password-controller';

/**
 * Signs in and fills in a form that is ready to save unless told otherwise: the confirmation
 * defaults to the password given. The page is a stub whose close is a spy.
 */
function openForm(userName: string, password = 'Matkhau2', confirmation = password) {
  const { signIn, ...test } = testApp();
  signIn(userName);
  const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
  const form = new ChangePasswordController(test.app, page);
  form.setCurrent('Matkhau1');
  form.setPassword(password);
  form.setConfirmation(confirmation);
  // Reads the log at the time of the call and keeps the last part of each path, if it contains
  // TAVO or Loc. That leaves the question about the account and the change itself, without
  // sign-ins.
  const changes = () =>
    test.school.log
      .map(({ path }) => path.split('/').at(-1))
      .filter((path) => /TAVO|Loc/.test(path ?? ''));
  return { ...test, page, form, changes };
}

test.each([
  ['teacher', 'ChangePasswordTAVOID'],
  ['noclass', 'ChangePasswordLocalTeacher'],
])('%s changes it through %s; the new one is remembered', async (user, endpoint) => {
  const { app, form, page, changes } = openForm(user);
  // Two saves at once, as from a double tap, must lead to a single question and a single change.
  await Promise.all([form.save(), form.save()]);
  expect(changes()).toEqual(['CheckExistTAVOID', endpoint]);
  expect(await app.platform.passwords.read(user)).toBe('Matkhau2');
  expect(app.toasts.toast?.text).toBe('Đổi mật khẩu thành công');
  expect(page.close).toHaveBeenCalled();
});

test.each(['teacher', 'twostep', 'schools'])(
  'where only the answer got lost, a sign-in of %s tells that it is changed',
  async (user) => {
    const { app, school, form, page, changes } = openForm(user);
    // The change is carried out but its answer is cut off. The login fault then blocks the sign-in
    // that would settle the matter, so the first save ends with the outcome unclear.
    school.faults.add({ path: 'ChangePassword', cut: true });
    school.faults.add({ path: 'accounts/login', status: 503 });
    await form.save();
    expect(app.toasts.toast?.text).toMatch(/chưa rõ/);
    expect(page.close).not.toHaveBeenCalled();
    await form.save();
    // Still the one question and the one change: the second save finds out by signing in and sends
    // nothing again.
    expect(changes()).toHaveLength(2);
    expect(await app.platform.passwords.read(user)).toBe('Matkhau2');
    expect(page.close).toHaveBeenCalled();
  },
);

test.each([
  ['too short', 'Abc1', 'Abc1'],
  ['no capital letter', 'matkhau2', 'matkhau2'],
  ['confirmed with another', 'Matkhau2', 'Matkhau3'],
])('a new password that is %s is not sent', async (_fault, password, confirmation) => {
  const { form, changes } = openForm('teacher', password, confirmation);
  expect(form.isComplete).toBe(false);
  // Calls save directly, past the disabled button, to show that the controller itself refuses.
  await form.save();
  expect(changes()).toEqual([]);
});

describe('a change that fails keeps what was typed and what is remembered', () => {
  test('with the words of the service', async () => {
    const { app, form, page } = openForm('teacher');
    form.setCurrent('Matkhau9');
    await form.save();
    expect(app.toasts.toast).toMatchObject({ kind: 'error', text: 'Mật khẩu hiện tại không đúng' });
    expect(form.password).toBe('Matkhau2');
    // Matkhau1 is what signing in had remembered; the refused change must not overwrite it.
    expect(await app.platform.passwords.read('teacher')).toBe('Matkhau1');
    expect(page.close).not.toHaveBeenCalled();
  });

  test('when the session is over, which is what she is told', async () => {
    const { school, app, form, changes } = openForm('teacher');
    // Expired tokens together with a refused refresh leave no way to go on with the session.
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', status: 400 });
    await form.save();
    // The question fails with the end of the session, which must not be read as "not shared", or a
    // change for a local teacher would follow.
    expect(changes()).toEqual(['CheckExistTAVOID']);
    await vi.waitFor(() => expect(app.toasts.toast?.text).toMatch(/^Phiên làm việc đã hết hạn/));
  });

  test('when it never reached the service, and another try can do it', async () => {
    const { app, school, form } = openForm('teacher');
    school.faults.add({ path: 'ChangePassword', status: 504 });
    await form.save();
    expect(app.toasts.toast?.text).toBe('Có lỗi xảy ra, vui lòng liên hệ Tavo!');
    expect(await app.platform.passwords.read('teacher')).toBe('Matkhau1');
    // The same form is saved again without retyping, and this time the change gets through.
    await form.save();
    expect(app.toasts.toast?.text).toBe('Đổi mật khẩu thành công');
    expect(await app.platform.passwords.read('teacher')).toBe('Matkhau2');
  });

  test.each([503, 429, 408])('when nobody says whose account it is, but %i', async (status) => {
    const { school, app, form, changes } = openForm('teacher');
    school.faults.add({ path: 'CheckExist', status });
    await form.save();
    // Neither kind of change may be tried while it is unknown where the account belongs.
    expect(changes()).toEqual(['CheckExistTAVOID']);
    expect(app.toasts.toast?.kind).toBe('error');
  });
});
