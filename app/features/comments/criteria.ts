import type { CommentCriterion } from '#session/records.ts';
import { type TextKey, t } from '#text/translate.ts';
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

/** Where two would be called alike ("Nhận xét chung", "Khác"), their own names tell them apart. */
function nameOf(criterion: CommentCriterion, all: readonly CommentCriterion[]): string {
  const { label } = lookOf(criterion.DictionaryKey);
  const alike = all.filter(({ DictionaryKey }) => lookOf(DictionaryKey).label === label);
  return (alike.length > 1 && criterion.CommentCriteriaName) || t(label);
}

/**
 * What can be written, by the names that show: the wanted criterion comes first. Several children who
 * lack a comment on one criterion may have others already, so for them it is the only one.
 */
export function criteriaToWrite(
  criteria: readonly CommentCriterion[],
  kind: CommentCriterionKind,
  children: number,
): readonly CommentCriterion[] {
  const named = criteria.map((one) => ({ ...one, CommentCriteriaName: nameOf(one, criteria) }));
  const wanted = named.find(({ DictionaryKey }) => DictionaryKey === kind);
  if (kind === general || !wanted) return named;
  if (children > 1) return [wanted];
  return [wanted, ...named.filter(({ DictionaryKey }) => DictionaryKey !== kind)];
}
