/*
 * Opens a home through the bridge page and checks what the host is told on the way and which page
 * is reached. signedIn empties the list of calls after the sign-in, so that it holds just what
 * openHome or a sync sets off.
 */
import { expect, test, vi } from 'vitest';
import { ModeType } from '#session/roles.ts';
import { testApp } from '#test-app.ts';
import { syncSession } from './area';

// The homes stay empty: what they read is not looked at here.
vi.mock('./tabs', () => ({ tabs: { classic: [], newer: [], branch: [] } }));

function signedIn(userName: string) {
  const { app, school, calls, signIn } = testApp();
  signIn(userName);
  calls.length = 0;
  const reaches = (name: string) =>
    vi.waitFor(() => expect(app.navigator.pages.at(-1)?.name).toBe(name));
  return { app, school, calls, reaches };
}

test('the host hears of the area first, then who works there', async () => {
  const { app, calls, reaches } = signedIn('manager');
  app.openHome();
  await reaches('/mainTabBarFacility');
  // The last three come from syncSessionData itself, in its order; the first
  // selectedClassAssignment is heard before it reports the teacher.
  expect(calls.map(({ method }) => method)).toEqual([
    'AppModeType',
    'selectedClassAssignment',
    'updateTeacherInfo',
    'UpdateDBOption',
    'selectedClassAssignment',
  ]);
});

test('the host hears of a role that only the teacher’s record tells', async () => {
  const { app, calls, reaches } = signedIn('manager');
  const { User, ...login } = app.session.login;
  app.storage.write('cacheInfoLogin', { ...login, User: { ...User, Roles: [] } });
  app.openHome();
  await reaches('/mainTabBarFacility');
  const told = calls.filter(({ method }) => method === 'AppModeType');
  // Without roles in the login the start tells '1'. Once the teacher's record is read, tellMode
  // finds another mode and tells '3'; with the same mode it would stay silent.
  expect(told.map(({ values }) => values)).toEqual([['1'], ['3']]);
});

test('a change of role needs no connection', async () => {
  const { app, school, reaches } = signedIn('manager');
  // One sync has to succeed beforehand: the bridge page passes over a failed one only when the
  // session is complete, and else shows the failure instead of the home.
  await syncSession(app);
  school.faults.add({ path: '', status: 503, times: 100 });
  app.storage.write('modeType', ModeType.teacher);
  app.openHome();
  await reaches('/mainTabBar');
});
