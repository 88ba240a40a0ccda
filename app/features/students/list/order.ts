import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { daysBetween } from '#text/dates.ts';
import { givenNameInitial } from '#text/names.ts';

/** By the initial of the given name, then by the whole name. */
export function byInitial(students: readonly StudentSummary[]): StudentSummary[] {
  const initialOf = ({ fullName }: StudentSummary) => givenNameInitial(fullName);
  return students.toSorted(
    (a, b) => compare(initialOf(a), initialOf(b)) || compare(a.fullName, b.fullName),
  );
}

/** As they are, whatever the letters mean. */
function compare(a = '', b = ''): number {
  return a < b ? -1 : Number(a > b);
}

const NEW_FOR = 3;

/** Whether the child has come to this class in the last days. */
export function isNewIn(
  classroomId: string | undefined,
  { lastTransferDate }: StudentSummary,
  today = new Date(),
): boolean {
  if (!lastTransferDate || classroomId === WHOLE_SCHOOL_ID) return false;
  const days = daysBetween(lastTransferDate, today);
  return days >= 0 && days <= NEW_FOR;
}
