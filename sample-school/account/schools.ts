/*
 * Finds an account's schools by position: roles[i] belongs to schools[i].
 */
import type { SampleSchool } from '..';
import type { School } from '../school';
import type { Account } from './accounts';

/** The schools at which somebody works. */
export function schoolsOf({ schools }: SampleSchool, { roles }: Account): School[] {
  return schools.filter((_, index) => roles[index] !== undefined);
}

export function firstSchoolOf(sample: SampleSchool, account: Account): School {
  // An account without a role anywhere falls back to the first school.
  return schoolsOf(sample, account)[0] ?? sample.schools[0];
}
