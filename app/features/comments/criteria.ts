import type { CommentCriterion } from '#session/records.ts';
import type { TextKey } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import { CommentCriterionKind } from './records';

const { general, eat, learning, sleep, personalHygiene, health } = CommentCriterionKind;

interface CriterionLook {
  label: TextKey;
  icon: IconName;
}

const other: CriterionLook = { label: 'Chung', icon: 'ic_comment_cr_general' };
const looks: Record<number, CriterionLook> = {
  [eat]: { label: 'Ăn uống', icon: 'ic_comment_cr_eat' },
  [learning]: { label: 'Học tập', icon: 'ic_comment_cr_learning' },
  [sleep]: { label: 'Ngủ trưa', icon: 'ic_comment_cr_sleep' },
  [personalHygiene]: { label: 'Vệ sinh', icon: 'ic_comment_cr_personal_hygiene' },
  [health]: { label: 'Sức khỏe', icon: 'ic_comment_cr_health' },
};

export function lookOf(kind: number | undefined): CriterionLook {
  return looks[kind ?? general] ?? other;
}

/**
 * What can be written: the wanted criterion comes first. Several children who lack a comment on one
 * criterion may have others already, so for them it is the only one.
 */
export function criteriaToWrite(
  criteria: readonly CommentCriterion[],
  kind: CommentCriterionKind,
  children: number,
): readonly CommentCriterion[] {
  const wanted = criteria.find(({ DictionaryKey }) => DictionaryKey === kind);
  if (kind === general || !wanted) return criteria;
  if (children > 1) return [wanted];
  return [wanted, ...criteria.filter(({ DictionaryKey }) => DictionaryKey !== kind)];
}
