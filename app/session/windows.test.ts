/*
 * Plays two windows of one browser against one school, to see that a session changed in one is
 * followed in the other. The teacher signs in before the second window opens, and renewals counts
 * the requests for new tokens in the school's log, whichever window sent them.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { fetchTeacherInfo } from './sync';

const REFRESH = '/apis/platform/auth/Accounts/RefreshToken';

/** The app in two windows of one browser, with the same teacher in both. */
function twoWindows() {
  const test = testApp();
  test.signIn('teacher');
  const other = test.openWindow();
  const renewals = () => test.school.log.filter(({ path }) => path === REFRESH).length;
  return { ...test, other, renewals };
}

test('two windows whose token ran out renew it once', async () => {
  const { app, other, school, renewals } = twoWindows();
  school.tokens.expire();
  // Both requests set out together with the expired token, so both windows need a new one at the
  // same moment.
  const teachers = await Promise.all([app, other].map(({ service }) => fetchTeacherInfo(service)));
  expect(teachers.map(({ FullName }) => FullName)).not.toContain(undefined);
  expect(renewals()).toBe(1);
  expect(other.session.token).toBe(app.session.token);
});

test('who signs out in one window is out in the other, also while that renews the token', async () => {
  const { app, other, school, renewals } = twoWindows();
  school.tokens.expire();
  school.faults.add({ path: 'RefreshToken', delay: 50 });
  const late = fetchTeacherInfo(other.service);
  // The request is in the log before its delayed reply arrives, so the session ends in the middle
  // of the renewal.
  await vi.waitFor(() => expect(renewals()).toBe(1));
  app.endExpiredSession();
  await expect(late).rejects.toThrow();
  expect(other.session.isLoggedIn).toBe(false);
  expect(other.navigator.pages.at(-1)?.name).toBe('/login');
  // Saving the late reply after all would put a token back into the storage.
  expect(app.platform.storage.readAll()).not.toHaveProperty('tokenKey');
});

test('who signs in there comes in here', async () => {
  const { app, other, signIn } = twoWindows();
  app.endExpiredSession();
  // The other window must be out first, so that its next mode can only come from the new sign-in.
  await vi.waitFor(() => expect(other.session.isLoggedIn).toBe(false));
  signIn('manager');
  await vi.waitFor(() => expect(other.mode).toBe('facilityManagement'));
  expect(other.navigator.pages.at(-1)?.name).not.toBe('/login');
});
