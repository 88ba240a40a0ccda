import type { Employee } from '#session/records.ts';
import type { Session } from '#session/session.ts';
import type { MessageThreadItem, StudentMessageDetail } from './records';

const MALE = 1;

/** How parents call the teacher, whatever language she reads the app in. */
export function titleOf({ Gender }: Employee): 'Thầy' | 'Cô' {
  return Gender === MALE ? 'Thầy' : 'Cô';
}

export function titledName(teacher: Employee): string {
  return `${titleOf(teacher)} ${teacher.FullName ?? ''}`;
}

export function isOwnMessage({ login }: Session, { tavoId, isByParent }: StudentMessageDetail) {
  return !isByParent && !!tavoId && tavoId === login.User?.TavoId;
}

/** Some answers name the user, others the employee. */
export function isOwnReply(
  { login, teacher }: Session,
  { creatorId }: Pick<MessageThreadItem, 'creatorId'>,
) {
  return !!creatorId && [login.User?.UserId, teacher.EmployeeId].includes(creatorId);
}
