/*
 * Runs isSentAtOnce through a table of roles, permission codes, school options and existing
 * comments. Each row is made into a session with just the few fields that the decision needs.
 */
import { expect, test } from 'vitest';
import type { Session } from '#session/session.ts';
import type { DayComment } from './records';
import { isSentAtOnce } from './save';

const NEEDS_APPROVAL = 4;
const [principal, teacher] = [2, 3] as const;

// An existing comment outranks the school's option: the teacher whose comment is waiting gets
// false even where the school wants no approval.
test.each([
  // role, codes for comments, school wants approval, the comment there is, parents see it at once
  [teacher, [2, 3], true, undefined, true],
  [teacher, NEEDS_APPROVAL, true, undefined, false],
  [teacher, [2, NEEDS_APPROVAL], false, undefined, true],
  [teacher, undefined, undefined, undefined, true],
  [teacher, undefined, true, undefined, false],
  [teacher, NEEDS_APPROVAL, true, 'approved', true],
  [teacher, NEEDS_APPROVAL, false, 'waiting', false],
  [principal, NEEDS_APPROVAL, true, undefined, true],
  [principal, NEEDS_APPROVAL, true, 'waiting', true],
] as const)('role %s, codes %j, approval wanted: %s, comment %s: sent at once: %s', (...one) => {
  const [DictionaryKey, StudentComment, IsCommentApprovalRequired, existing, expected] = one;
  // Without codes the StudentComment key is left out altogether, not set to undefined.
  const session = {
    login: {
      User: { Roles: [{ DictionaryKey }] },
      Permission: { Student: [2], ...(StudentComment !== undefined && { StudentComment }) },
    },
    options: { IsCommentApprovalRequired },
  } as unknown as Session;
  const comment = existing && ({ approved: existing === 'approved' } as DayComment);
  expect(isSentAtOnce(session, comment)).toBe(expected);
});
