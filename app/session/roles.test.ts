/*
 * Runs `appModeOf` over a table of the role at sign-in, the role in the teacher's record, the
 * stored choice and the mode that must result.
 */
import { expect, test } from 'vitest';
import type { LoginResult } from './records';
import { appModeOf, ModeType } from './roles';

const { teacher, facilityManagement, mediaStaff } = ModeType;
const ADMIN = 1;
const TEACHER = 3;
const MEDIA_STAFF = 8;

const loginWith = (DictionaryKey: 1 | 3 | 8, AbTesting = false): LoginResult => ({
  AbTesting,
  User: { Roles: [{ DictionaryKey }] },
});

// In the third row the record's role 3 outweighs the sign-in's 1, so the choice of
// `facilityManagement` no longer holds and the mode falls back to `teacher`.
test.each([
  ['a manager', loginWith(ADMIN), undefined, undefined, 'facilityManagement'],
  ['a manager who works as a teacher', loginWith(ADMIN), undefined, teacher, 'teacher'],
  ['a manager no more', loginWith(ADMIN), TEACHER, facilityManagement, 'teacher'],
  ['a manager since the sign-in', loginWith(TEACHER), ADMIN, undefined, 'facilityManagement'],
  ['media staff', loginWith(MEDIA_STAFF), undefined, undefined, 'mediaStaff'],
  ['whoever has chosen to be media staff', loginWith(TEACHER), undefined, mediaStaff, 'mediaStaff'],
  ['a teacher of the newer area', loginWith(TEACHER, true), undefined, undefined, 'teacherNew'],
  ['nobody', undefined, undefined, facilityManagement, 'teacher'],
] as const)('%s works in the right area', (_who, login, roleNow, chosen, mode) => {
  // An empty record makes `currentRole` use the sign-in's first role.
  const record = roleNow ? { Role: { DictionaryKey: roleNow } } : {};
  expect(appModeOf(login, record, chosen)).toBe(mode);
});
