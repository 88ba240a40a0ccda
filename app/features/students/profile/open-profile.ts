import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { areas } from '../areas';

/** Opens a child's record; with the children among whom it stands, one can step to the next. */
export function openProfile(
  { area, navigator }: App,
  argumentStudent: StudentSummary,
  argumentStudentList?: readonly StudentSummary[],
) {
  const list = argumentStudentList && { argumentStudentList };
  return navigator.open(areas[area].profile.route, { argumentStudent, ...list });
}
