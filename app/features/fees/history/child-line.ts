import type { StudentSummary } from '#session/students.ts';
import { withChildTitle } from '#text/names.ts';

/** Whose payment it is: name, nickname and class. */
export function childLine({ fullName = '', nickName, className }: StudentSummary): string {
  const details = [withChildTitle(nickName), className].filter(Boolean).join(' - ');
  return details ? `${fullName} (${details})` : fullName;
}
