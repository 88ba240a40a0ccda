import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import type { CommentCriterionKind, CommentStatus, DayComment } from './records';

/** What the comments of a class are opened with: from a home, a notification or nowhere. */
export interface DayArgs {
  argumentClassroom?: Classroom;
  argumentDate?: Date;
  argumentStatus?: CommentStatus;
  argumentCommentCriteria?: CommentCriterionKind;
}

/** The comment on one child. */
export interface DetailArgs extends DayArgs {
  argumentStudent: StudentSummary;
}

export interface WriteArgs extends DayArgs {
  argumentStudent: readonly StudentSummary[];
  /** A comment that is to be changed. */
  argumentComment?: DayComment;
}

/** What the editor closes with once the service has the comment. */
export interface Sent {
  children: readonly StudentSummary[];
  status: CommentStatus;
}
