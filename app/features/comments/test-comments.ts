/*
 * Gives tests one day's comments in the sample school: the texts saved for a child, and a way to
 * write a line as another member of staff. Both look the comment up when they are called, so a
 * test can change something and ask again.
 */
import type { StudentSummary } from '#session/students.ts';
import { criteriaOf } from '../../../sample-school/account/systems';
import { commentOn, newLine, writeComment } from '../../../sample-school/comments/day-comments';
import type { School } from '../../../sample-school/school';
import type { CommentCriterionKind } from './records';

/** What a school has of its children on one day, and a colleague who writes, too. */
export function commentsOf(school: School, day: string) {
  const saved = ({ studentId }: StudentSummary) => commentOn(school, school.child(studentId), day);
  return {
    saved,
    texts: (child: StudentSummary) =>
      [...(saved(child)?.lines.values() ?? [])].map(({ CommentContent }) => CommentContent),
    colleagueWrites(child: StudentSummary, kind: CommentCriterionKind, text: string) {
      const criterion = criteriaOf(school).find(({ DictionaryKey }) => DictionaryKey === kind);
      const [writer] = school.staff;
      if (!criterion || !writer) throw new Error('Nobody can write this');
      const old = saved(child);
      const { CommentCriteriaId: id } = criterion;
      // A line that is there keeps its other fields and gets a new text.
      const line = old?.lines.get(id) ?? newLine('', child.studentId, id);
      // Defaults come before `old`, so a saved comment keeps its own writer and images. The entry
      // for `id` comes last in the new Map and replaces one with the same key.
      writeComment(school, school.child(child.studentId), day, {
        ...{ images: [], imagesId: 'images', isApproved: true, writer, created: '', ...old },
        lines: new Map([...(old?.lines ?? []), [id, { ...line, CommentContent: text }]]),
      });
    },
  };
}
