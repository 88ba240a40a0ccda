/*
 * Looks up the profile route by the app's area, so that callers need not know which area they are
 * in.
 */
import type { App } from '#app.ts';
import { areas } from '../areas';
import type { StudentProfileArgs } from './student-profile';

/** Opens a child's record. */
export function openProfile({ area, navigator }: App, args: StudentProfileArgs) {
  return navigator.open(areas[area].profile.route, args);
}
