/*
 * Completes sign-ins and changes of school against the test school, checking what is stored, what
 * the host hears and what the user is told. A change of school first asks for the list of schools,
 * then requests a session there, and only a usable reply gets as far as replacing the old session.
 * The failing cases therefore compare the token before and after.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { completeSignIn, fetchSchools, rememberAccount, switchSchool } from './sign-in';

function appWithoutHome() {
  const test = testApp();
  // `completeSignIn` ends by opening the home, which is replaced here so that the tests stop at
  // the session.
  const openHome = vi.spyOn(test.app, 'openHome').mockReturnValue();
  return { ...test, openHome };
}

test('the end of a sign-in stores the session and tells the host what it signed in with', async () => {
  const { app, school, calls, openHome } = appWithoutHome();
  const login = school.sessionOf('manager');
  // This must come first: `completeSignIn` reads the name from the storage and the password kept
  // under it to build what the host is told.
  await rememberAccount(app, 'manager', 'Matkhau1');
  await completeSignIn(app, login);
  expect(app.session).toMatchObject({ isLoggedIn: true, token: login.Token });
  const account = { UserName: 'manager', Password: 'Matkhau1', DeviceId: null };
  expect(calls).toMatchObject([
    { method: 'ActionLogin', values: [{ Token: login.Token }, account] },
  ]);
  expect(openHome).toHaveBeenCalledOnce();
});

test('at another school nothing of the first one is left', async () => {
  const { app, signIn, calls } = appWithoutHome();
  signIn('schools');
  app.session.saveTeacher({ FullName: 'Lan', ClassroomTeachingAssignment: [{ ClassroomId: '1' }] });
  app.storage.write('cacheAllClass', [{ ClassroomId: '1' }]);
  app.storage.write('cacheHolidayList', [{ HolidayName: 'Ngày hội trường' }]);
  app.storage.write('cacheDbOption', { LearningTime: [1] });
  app.storage.write('modeType', 1);
  app.storage.write('deviceToken', 'kept');
  const [first, second] = await fetchSchools(app.service);
  // `saveTeacher` has also selected a class, which calls the host. Emptying the array in place
  // leaves only the calls of the switch.
  calls.length = 0;
  await switchSchool(app, second ?? {});
  expect(app.session.tenantId).toBe(second?.TenantId);
  expect(app.session.tenantId).not.toBe(first?.TenantId);
  expect(app.session).toMatchObject({ teacher: {}, classroom: {}, mode: 'facilityManagement' });
  expect(app.session.schoolClasses()).toEqual([]);
  expect(app.session).toMatchObject({ holidays: [], options: {} });
  expect(app.storage.read('deviceToken')).toBe('kept');
  expect(calls.map(({ method }) => method)).toEqual(['ActionLogin']);
});

test('who chooses the school where she is goes on with the same work', async () => {
  const { app, signIn } = appWithoutHome();
  signIn('manager');
  // Without a choice a manager gets `facilityManagement`, so `teacher` at the end proves that
  // `modeType` was kept for the same school.
  app.storage.write('modeType', 1);
  const [own] = await fetchSchools(app.service);
  await switchSchool(app, own ?? {});
  expect(app.session.mode).toBe('teacher');
});

test('another school can be chosen when the token has run out meanwhile', async () => {
  const { app, school, signIn } = appWithoutHome();
  signIn('schools');
  const [, second] = await fetchSchools(app.service);
  // The switch sends the token in its body. `workingToken` fetches the schools first, so that an
  // expired token is renewed by the usual way before it is read.
  school.tokens.expire();
  await switchSchool(app, second ?? {});
  expect(app.session.tenantId).toBe(second?.TenantId);
});

// A message from the service wins; without one the code decides, and an unknown code gets the
// general text.
test.each([
  { refusal: { Error: '101', Message: null }, told: 'Tài khoản không hợp lệ' },
  { refusal: { Error: '101', Message: 'Trường đã khoá' }, told: 'Trường đã khoá' },
  { refusal: { Error: '999', Message: null }, told: 'Có lỗi xảy ra, vui lòng thử lại' },
])('a refused school leaves everything as it was: $told', async ({ refusal, told }) => {
  const { app, school, signIn } = appWithoutHome();
  signIn('schools');
  const { token } = app.session;
  const [, second] = await fetchSchools(app.service);
  school.faults.add({ path: 'loginwithtenant', status: 422, body: refusal });
  await switchSchool(app, second ?? {});
  expect(app.toasts.toast?.text).toBe(told);
  expect(app.session.token).toBe(token);
});

// `requestSession` throws on a login without `Token`, and the cut reply fails in the post, both
// before `saveLogin` could run.
test.each([
  { what: 'a session without a token', fault: { body: { User: { UserName: 'schools' } } } },
  { what: 'an answer that breaks off', fault: { cut: true } },
])('$what signs nobody in', async ({ fault }) => {
  const { app, school, signIn } = appWithoutHome();
  signIn('schools');
  const { token } = app.session;
  const [, second] = await fetchSchools(app.service);
  school.faults.add({ path: 'loginwithtenant', ...fault });
  await switchSchool(app, second ?? {});
  expect(app.session.token).toBe(token);
  expect(app.toasts.toast?.kind).toBe('error');
});
