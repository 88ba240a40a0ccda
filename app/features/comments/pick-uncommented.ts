/*
 * Opens pickers over the children without a comment for a class, day and kind, either for several
 * children or for one. Both read through `readUncommented` and resolve to the chosen children, or
 * to undefined.
 */
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { pickChildren } from '#ui/lists/pick-children.tsx';
import { type CommentCriterionKind, CommentStatus } from './records';
import { fetchCommentsByStatus } from './requests';

/** For whom and when comments are written. */
export interface Occasion {
  classroom: Classroom;
  day: Date;
  kind: CommentCriterionKind;
}

/**
 * One read without a limit, so a picker offers everyone rather than a first page.
 */
const ALL = { skip: 0, take: Number.POSITIVE_INFINITY };

/** Lets the user choose among the children who have no comment yet; all are chosen at first. */
export function pickUncommented(
  app: App,
  occasion: Occasion,
  chosen: readonly StudentSummary[] = [],
): Promise<readonly StudentSummary[] | undefined> {
  return pickChildren(app.layers, {
    title: t('comment_multi'),
    // Passed as a function, so the reading is left to the picker.
    children: () => readUncommented(app, occasion),
    chosen,
    all: 'atFirst',
    withClass: isWholeSchool(occasion.classroom),
    confirm: t('comment'),
    icon: 'ic_comment_edit',
  });
}

export function pickOneUncommented(
  app: App,
  occasion: Occasion,
  chosen: readonly StudentSummary[],
): Promise<readonly StudentSummary[] | undefined> {
  // Fills the `gender` parameter of the subtitle with the teacher's honorific.
  const gender = honorificFor(app.session.teacher.Gender).toLowerCase();
  return pickChildren(app.layers, {
    title: t('student_list'),
    subtitle: t('select_student_to_comment', { gender }),
    children: () => readUncommented(app, occasion),
    chosen,
    one: true,
    withClass: isWholeSchool(occasion.classroom),
    confirm: t('comment'),
    icon: 'ic_comment_edit',
  });
}

export function readUncommented(
  app: App,
  { classroom, day, kind }: Occasion,
  signal?: AbortSignal,
) {
  // Carries no search text, so the result covers the whole class.
  const query = { classroomId: classroom.ClassroomId, day, kind };
  return fetchCommentsByStatus(app.service, query, CommentStatus.noComment, ALL, signal);
}

function isWholeSchool({ ClassroomId }: Classroom): boolean {
  // The whole school is a classroom with a reserved ID; only there do the pickers ask for class
  // names.
  return ClassroomId === WHOLE_SCHOOL_ID;
}
