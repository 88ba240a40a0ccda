import { TIME } from '#service/date-forms.ts';
import { ServiceError } from '#service/error.ts';
import { accepted, record, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { AttachmentState, fileFields, uploadKind, uploadPhotos } from '#service/uploads.ts';
import { isSentWithoutApproval } from '#session/permissions.ts';
import { isManager } from '#session/roles.ts';
import type { Session } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import { shrinkNewPhotos } from '#ui/pictures/jpeg/shrink.ts';
import { type CommentImage, type DayComment, NO_ID } from './records';

/** A stored picture, or one from the device that is to be stored. */
export type CommentPhoto = CommentImage | File;

/** What was written, in the order of the criteria. */
export interface Written {
  texts: readonly { criterionId: string; text: string }[];
  photos: readonly CommentPhoto[];
}

const CommentType = { text: 1, pictures: 2 } as const;

const CommentAttachment = record({
  ...fileFields,
  StudentCommentAttachmentId: text,
  StudentCommentId: text,
});

/** Whether the parents see the comment at once; else it waits for a manager. */
export function isSentAtOnce({ login, options }: Session, existing?: DayComment): boolean {
  return (
    isSentWithoutApproval(login, 'StudentComment') ||
    isManager(login.User?.Roles?.[0]) ||
    (existing ? existing.approved : !options.IsCommentApprovalRequired)
  );
}

/** Sends the same new comment for one or several children. */
export async function sendNewComment(
  service: Service,
  children: readonly StudentSummary[],
  day: Date,
  { texts, photos }: Written,
  isApproved: boolean,
) {
  const added = await upload(service, photos);
  const body = {
    studentIds: children.map(({ studentId, classroomId }) => ({ studentId, classroomId })),
    classroomId: children[0]?.classroomId,
    commentDate: formatDate(day, TIME),
    isApproved,
    commentCriterias: [
      ...texts
        .filter(({ text }) => text.trim())
        .map(({ criterionId, text }) => ({
          commentContent: text,
          commentCriteriaId: criterionId,
          CommentType: CommentType.text,
        })),
      { commentContent: listText(added), CommentType: CommentType.pictures },
    ],
  };
  await service.post('comment', 'teacher-mobile/StudentComments/StudentMulti', {
    body,
    reply: accepted,
  });
}

/** Saves a changed comment. A criterion that was emptied is saved empty. */
export async function saveEditedComment(
  service: Service,
  child: StudentSummary,
  day: Date,
  existing: DayComment,
  { texts, photos }: Written,
  isApproved: boolean,
) {
  const added = await upload(service, photos);
  const held = existing.images.map(({ FileId, Extension, ImageUrl }) => {
    const isKept = photos.some((photo) => !(photo instanceof File) && photo.ImageUrl === ImageUrl);
    return { FileId, Extension, State: isKept ? AttachmentState.kept : AttachmentState.removed };
  });
  const lines = texts.flatMap(({ criterionId, text }) => {
    const line = existing.lines.find(({ CommentCriteriaId }) => CommentCriteriaId === criterionId);
    const StudentCommentId = idOf(line?.StudentCommentId);
    if (!StudentCommentId && !text.trim()) return [];
    return {
      StudentCommentId,
      // Blanks alone are no text.
      commentContent: text.trim() ? text : '',
      commentCriteriaId: criterionId,
      CommentType: CommentType.text,
    };
  });
  const pictures = {
    StudentCommentId: existing.imagesId,
    commentContent: listText([...held, ...added]),
    CommentType: CommentType.pictures,
  };
  await saveBatch(service, child, day, [...lines, pictures], isApproved);
}

/** Shows the parents a comment that has waited. */
export function approveComment(
  service: Service,
  child: StudentSummary,
  day: Date,
  { lines }: DayComment,
) {
  const items = lines.map((line) => ({
    StudentCommentId: line.StudentCommentId,
    commentContent: line.CommentContent,
    commentCriteriaId: line.CommentCriteriaId,
  }));
  return saveBatch(service, child, day, items, true);
}

interface SavedItem {
  StudentCommentId: string | undefined;
  commentContent: string | undefined;
}

async function saveBatch(
  service: Service,
  { studentId, classroomId, fullName, className }: StudentSummary,
  day: Date,
  items: readonly SavedItem[],
  isApproved: boolean,
) {
  const commentDate = formatDate(day, TIME);
  const common = { studentId, classroomId, commentDate, isApproved, FullName: fullName, className };
  const body = items.map((item) => ({ model: { ...item, ...common } }));
  await service.post('comment', 'teacher-mobile/StudentComments/Batch', { body, reply: accepted });
}

async function upload(service: Service, photos: readonly CommentPhoto[]) {
  const files = await shrinkNewPhotos(photos.filter((photo) => photo instanceof File));
  if (files.length === 0) return [];
  const stored = await uploadPhotos(service, uploadKind.comment, files, CommentAttachment);
  if (stored.filter(({ FileId }) => FileId).length < files.length) {
    throw new ServiceError('unreadable');
  }
  return stored.map((file) => ({ ...file, State: AttachmentState.added }));
}

/** The service reads the list of pictures from a text. */
function listText(attachments: readonly object[]): string {
  return `[${attachments.map((one) => JSON.stringify(one)).join(', ')}]`;
}

function idOf(id: string | undefined): string | undefined {
  return id === NO_ID ? undefined : id;
}
