/*
 * Saves the comments on children: photos are uploaded first, then a comment is added, changed or
 * approved. A comment travels as one line per criterion plus one line for the pictures, whose
 * content is a list written as text. Changes and approvals go through saveBatch, while a new
 * comment for several children is a single request. The comparison in holds serves twice: it
 * spares a save that would change nothing, and it tells after a lost answer whether the save went
 * through.
 */
import { surely } from '#service/attempt.ts';
import { TIME } from '#service/date-forms.ts';
import { type Read, record, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import {
  AttachmentState,
  fileFields,
  hasFiles,
  uploadKind,
  uploadPhotos,
} from '#service/uploads.ts';
import { isSentWithoutApproval } from '#session/permissions.ts';
import { isManager } from '#session/roles.ts';
import type { Session } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import { type DayComment, lineOf, NO_ID } from './records';
import { fetchCommentByDate } from './requests';

const CommentType = { text: 1, pictures: 2 } as const;

/**
 * The value reads the upload's reply, and the type of the same name is derived from it, so a new
 * field is added here once for both.
 */
const CommentAttachment = record({
  ...fileFields,
  StudentCommentAttachmentId: text,
  StudentCommentId: text,
});
export type CommentAttachment = Read<typeof CommentAttachment>;

/**
 * Comes before the saving: the returned files, marked as added, belong in Written.attachments,
 * from which the pictures line is made.
 */
export async function uploadCommentPhotos(service: Service, files: readonly File[]) {
  const stored = await uploadPhotos(service, uploadKind.comment, files, CommentAttachment);
  return stored.map((file) => ({ ...file, State: AttachmentState.added }));
}

/** What is to be saved. */
export interface Written {
  day: Date;
  /** Whether the parents see it at once. */
  isApproved: boolean;
  /** In the order of the criteria. */
  texts: readonly { criterionId: string; text: string }[];
  /** All photos, with what is to become of them. */
  attachments: readonly CommentAttachment[];
}

/** Whether the parents see the comment at once; else it waits for a manager. */
export function isSentAtOnce({ login, options }: Session, existing?: DayComment): boolean {
  // The first of these that holds decides. Only the first role is looked at. For a user with
  // neither right, an existing comment keeps its state, so changing an approved one doesn't hide
  // it from the parents; the school's option matters for new comments only, and a missing option
  // means no approval is needed.
  return (
    isSentWithoutApproval(login, 'StudentComment') ||
    isManager(login.User?.Roles?.[0]) ||
    (existing ? existing.approved : !options.IsCommentApprovalRequired)
  );
}

/** Adds the same comment for one or several children, who all get it or none. */
export function addComment(
  service: Service,
  children: readonly StudentSummary[],
  { day, isApproved, texts, attachments }: Written,
  name: string,
) {
  // Empty texts are dropped, since a new comment has no older line to empty. The pictures line
  // goes along even without photos, with "[]" as its content. The classroom at the top is that of
  // the first child, while each child also carries its own.
  const body = {
    studentIds: children.map(({ studentId, classroomId }) => ({ studentId, classroomId })),
    classroomId: children[0]?.classroomId,
    commentDate: formatDate(day, TIME),
    isApproved,
    commentCriterias: [
      ...texts
        .filter(({ text }) => text)
        .map(({ criterionId, text }) => ({
          commentContent: text,
          commentCriteriaId: criterionId,
          CommentType: CommentType.text,
        })),
      { commentContent: listText(attachments), CommentType: CommentType.pictures },
    ],
  };
  const options = { body, name };
  return service.post('comment', 'teacher-mobile/StudentComments/StudentMulti', options);
}

/** A criterion that was emptied is saved empty. */
export async function changeComment(
  service: Service,
  child: StudentSummary,
  existing: DayComment,
  written: Written,
) {
  // Equal approval, photos and texts mean that nothing is sent.
  if (holds(existing, written)) return;
  const { day, isApproved, texts, attachments } = written;
  // A line that exists is sent even when its text is now empty, which is how it gets emptied; a
  // criterion with neither line nor text is left out. With a line "7" for A and none for B and C,
  // the texts '', 'y' and '' give two lines: "7" with '' for A, and one without an id for B.
  const lines = texts.flatMap(({ criterionId, text }) => {
    const StudentCommentId = idOf(lineOf(existing, criterionId)?.StudentCommentId);
    if (!StudentCommentId && !text) return [];
    return {
      StudentCommentId,
      commentContent: text,
      commentCriteriaId: criterionId,
      CommentType: CommentType.text,
    };
  });
  const pictures = {
    StudentCommentId: existing.imagesId,
    commentContent: listText(attachments),
    CommentType: CommentType.pictures,
  };
  const save = () => saveBatch(service, child, day, [...lines, pictures], isApproved);
  await surely(save, () => findComment(service, [child], written));
}

/** After a lost answer: the comment, if it is as it was to be. The first child tells for all. */
export async function findComment(
  service: Service,
  [child]: readonly StudentSummary[],
  written: Written,
): Promise<DayComment | undefined> {
  const { studentId = '' } = child ?? {};
  const comment = await fetchCommentByDate(service, { studentId, day: written.day });
  // A comment that differs in any compared point counts as not found, so an older one on the same
  // day isn't taken for the new.
  return comment && holds(comment, written) ? comment : undefined;
}

/**
 * A missing line equals an empty text, and blanks at either end don't count: 'Good ' matches
 * 'Good'. Lines for criteria that aren't in texts are not compared.
 */
function holds(comment: DayComment, { isApproved, texts, attachments }: Written): boolean {
  return (
    comment.approved === isApproved &&
    hasFiles(comment.images, attachments) &&
    texts.every(({ criterionId, text }) => {
      const { CommentContent = '' } = lineOf(comment, criterionId) ?? {};
      return CommentContent.trim() === text.trim();
    })
  );
}

/** Shows the parents a comment that has waited. */
export function approveComment(
  service: Service,
  child: StudentSummary,
  day: Date,
  { lines }: DayComment,
) {
  // The ids and contents go back as the caller has them, without a fresh read; the change lies in
  // the true that saveBatch gets for isApproved.
  const items = lines.map((line) => ({
    StudentCommentId: line.StudentCommentId,
    commentContent: line.CommentContent,
    commentCriteriaId: line.CommentCriteriaId,
  }));
  return saveBatch(service, child, day, items, true);
}

/**
 * The least that an item must have. Further fields, such as the criterion and the type, pass
 * through saveBatch as well.
 */
interface SavedItem {
  StudentCommentId: string | undefined;
  commentContent: string | undefined;
}

function saveBatch(
  service: Service,
  { studentId, classroomId, fullName, className }: StudentSummary,
  day: Date,
  items: readonly SavedItem[],
  isApproved: boolean,
) {
  const commentDate = formatDate(day, TIME);
  const common = { studentId, classroomId, commentDate, isApproved, FullName: fullName, className };
  // One model per line, each repeating the child, the day and the approval: two texts and the
  // pictures make three. The common fields are spread last and win over an item's own.
  const body = items.map((item) => ({ model: { ...item, ...common } }));
  const options = { body };
  return service.post('comment', 'teacher-mobile/StudentComments/Batch', options);
}

/** The service reads the list of pictures from a text. */
function listText(attachments: readonly object[]): string {
  // Two files give "[{…}, {…}]" and none give "[]", a string within the body and not a nested
  // array.
  return `[${attachments.map((one) => JSON.stringify(one)).join(', ')}]`;
}

/**
 * NO_ID becomes undefined, so that changeComment treats such a line as one that doesn't exist yet.
 */
function idOf(id: string | undefined): string | undefined {
  return id === NO_ID ? undefined : id;
}
