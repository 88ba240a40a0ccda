/*
 * Turns a list of children into the short texts shown about them: one child by name, several by a
 * name and a number, with leftOutText naming each child through childrenTitle.
 */
import type { StudentSummary } from '#session/students.ts';
import { withChildTitle, withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';

/** About whom a comment is: the child, or the first one and how many others. */
export function childrenTitle(children: readonly StudentSummary[]): string {
  const [child, ...others] = children;
  if (others.length === 0) return child?.fullName || withChildTitle(child?.nickName);
  // The name shown need not be the first child's: children without a full name are passed over,
  // while the number is still everyone but one.
  const who = children.find(({ fullName }) => fullName)?.fullName ?? '';
  return t('who_and_other', { who, other: others.length });
}

export function childrenDetails(children: readonly StudentSummary[]): string[] {
  const [child, ...others] = children;
  if (others.length > 0) return [t('student_count', { count: children.length })];
  return [withChildTitle(child?.nickName), withClassTitle(child?.className)].filter(Boolean);
}

const MOST_NAMES = 3;

/** About whom nothing is sent, though they were chosen. */
export function leftOutText(children: readonly StudentSummary[]): string {
  const names = children.slice(0, MOST_NAMES).map((child) => childrenTitle([child]));
  const who = names.join(', ');
  // Five children give three names and an "other" of 2; up to three give 0, so the plain list of
  // names is used.
  const other = children.length - names.length;
  const students = other > 0 ? t('who_and_other', { who, other }) : who;
  return t('Bỏ qua @students: đã có nhận xét hoặc nghỉ', { students });
}
