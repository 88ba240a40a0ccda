/*
 * Builds a `Session` over a device with damaged values and checks that each costs only what
 * depends on it.
 */
import { expect, test } from 'vitest';
import { testStorage } from '#test-storage.ts';
import { AppStorage } from './app-storage';
import { Session } from './session';

const login = { Token: 'first', RefreshToken: 'r', TokenTimeout: 60, User: { TenantId: '1' } };
const sound = {
  isLoginKey: 'true',
  cacheInfoLogin: JSON.stringify(login),
  tokenKey: '"newer"',
  classroomAssignment: '{"ClassroomId":"a"}',
};

/** The session of somebody on whose device these values were found. */
function sessionWith(found: Record<string, string>) {
  const device = testStorage()();
  // Values in `found` replace the sound ones of the same key, so a row names just its damage.
  for (const [key, value] of Object.entries({ ...sound, ...found })) device.write(key, value);
  return new Session(new AppStorage(device), { call: () => {}, listen: () => {} });
}

// A broken `tokenKey` gives way to the login's `first`, whereas a broken login leaves nobody
// signed in. In the last row the unusable `Role` is dropped and the name beside it survives.
test.each([
  [{}, { isLoggedIn: true, token: 'newer', tenantId: '1', classroom: { ClassroomId: 'a' } }],
  [{ tokenKey: '"new' }, { isLoggedIn: true, token: 'first', refreshToken: 'r', tokenLife: 60 }],
  [{ cacheInfoLogin: '{"Token":' }, { isLoggedIn: false, mode: 'teacher' }],
  [{ isLoginKey: '1' }, { isLoggedIn: false }],
  [
    { classroomAssignment: '[]', cacheAllClass: '7' },
    { isLoggedIn: true, classroom: {} },
  ],
  [{ cacheTeacherInfo: '{"Role":3,"FullName":"Lan"}' }, { teacher: { FullName: 'Lan' } }],
])('with %j on the device, the session has %j', (found, session) => {
  expect(sessionWith(found)).toMatchObject(session);
});
