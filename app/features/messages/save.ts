import { TIME } from '#service/date-forms.ts';
import { ServiceError } from '#service/error.ts';
import type { Schema } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { AttachmentState, uploadKind, uploadPhoto, uploadPhotos } from '#service/uploads.ts';
import type { Session } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import {
  type Attachment,
  MessageStatus,
  MessageThreadItem,
  StudentMessage,
  StudentMessageAttachment,
  type StudentMessageDetail,
  type Writing,
} from './records';
import { titledName } from './writer';

/** What the teacher has written, for the parents of one child. */
export interface Written {
  student: StudentSummary;
  text: string;
  attachments: readonly Attachment[];
}

const RecordState = { added: 1, changed: 2 } as const;

interface Sender {
  service: Service;
  session: Session;
}

export async function sendNewReminder(
  sender: Sender,
  written: Written,
  /** By which the message can be told from others with the same words. */
  sentAt: Date,
): Promise<StudentMessageDetail> {
  const attachments = await store(sender.service, uploadForMessage, written.attachments);
  const record = {
    ...recordOf(sender.session, written, attachments),
    StartDate: localTime(sentAt),
  };
  return save(sender.service, 'post', record, StudentMessage);
}

export async function saveEditedReminder(
  sender: Sender,
  message: StudentMessageDetail,
  written: Written,
): Promise<StudentMessageDetail> {
  const attachments = await store(
    sender.service,
    uploadForMessage,
    written.attachments,
    message.attachments,
  );
  const record = {
    ...recordOf(sender.session, written, attachments),
    StudentMessageId: message.id,
    StartDate: localTime(message.startDate),
    EndDate: localTime(message.endDate),
    Status: message.status,
    Created: localTime(message.created),
    State: RecordState.changed,
  };
  return save(sender.service, 'put', record, StudentMessage);
}

/** Where an answer stands: under a message, and there under the first answer of its thread. */
export interface Place {
  messageId: string;
  rootId: string | undefined;
}

export async function sendReply(
  sender: Sender,
  place: Place,
  written: Written,
): Promise<MessageThreadItem> {
  const attachments = await store(sender.service, uploadForReply, written.attachments);
  const record = replyRecordOf(sender.session, place, written, attachments);
  return save(sender.service, 'post', record, MessageThreadItem);
}

export async function saveEditedReply(
  sender: Sender,
  place: Place,
  reply: MessageThreadItem,
  written: Written,
): Promise<MessageThreadItem> {
  const attachments = await store(
    sender.service,
    uploadForReply,
    written.attachments,
    reply.attachments,
  );
  const record = {
    ...replyRecordOf(sender.session, place, written, attachments),
    StudentMessageId: reply.id,
    CreatorId: reply.creatorId,
    CreatorRoleName: reply.creatorRoleName,
    Created: localTime(reply.created),
    State: RecordState.changed,
  };
  return save(sender.service, 'put', record, MessageThreadItem);
}

function replyRecordOf(
  session: Session,
  { messageId, rootId }: Place,
  written: Written,
  attachments: readonly StudentMessageAttachment[],
) {
  const record = recordOf(session, written, attachments);
  return {
    ...record,
    ParentStudentMessageId: messageId,
    ReplyForId: rootId,
    ApproveId: record.CreatorId,
    ApproveDate: record.Modified,
  };
}

function recordOf(
  session: Session,
  { student, text }: Written,
  attachments: readonly StudentMessageAttachment[],
) {
  const { teacher, classroom } = session;
  const now = localTime(new Date());
  return {
    StudentID: student.studentId,
    ClassroomId: student.classroomId ?? classroom.ClassroomId,
    MessageContent: text,
    StartDate: now,
    EndDate: now,
    Status: MessageStatus.waiting as MessageStatus | undefined,
    CreatorId: teacher.EmployeeId,
    CreatorType: 1,
    CreatorFullName: titledName(teacher),
    CreatorRoleName: teacher.Role?.RoleName,
    AttachmentCount: attachments.filter(({ State }) => State !== AttachmentState.removed).length,
    Created: now,
    CreatedBy: teacher.FullName,
    Modified: now,
    ModifiedBy: teacher.FullName,
    State: RecordState.added as number,
    Attachments: attachments,
    RelationshipName: 'Giáo viên',
  };
}

/**
 * Whether the service has what is wanted: then only the reply to an earlier attempt got lost.
 * `before` has the pictures that there were before that attempt.
 */
export function isSaved(
  there: Writing,
  wanted: Pick<Writing, 'messageContent' | 'attachments'>,
  before: readonly Attachment[] = [],
): boolean {
  const removed = before.filter((old) => !holds(wanted.attachments, old));
  return (
    there.messageContent === wanted.messageContent &&
    there.attachments.length === wanted.attachments.length &&
    !there.attachments.some((one) => holds(removed, one))
  );
}

function holds(attachments: readonly Attachment[], { FileId }: Attachment): boolean {
  return attachments.some((one) => one.FileId === FileId);
}

type Upload = (service: Service, files: File[]) => Promise<StudentMessageAttachment[]>;

const uploadForMessage: Upload = (service, files) =>
  uploadPhotos(service, uploadKind.message, files, StudentMessageAttachment);

/** The service has another address for the one picture of an answer. */
const uploadForReply: Upload = (service, files) =>
  Promise.all(
    files.map((file) => uploadPhoto(service, uploadKind.message, file, StudentMessageAttachment)),
  );

/** The same for an answer about something else than a message. */
export function storeReplyPhotos(
  service: Service,
  wanted: readonly Attachment[],
  held?: readonly Attachment[],
): Promise<StudentMessageAttachment[]> {
  return store(service, uploadForReply, wanted, held);
}

/** Uploads what is new and says of every picture what becomes of it. */
async function store(
  service: Service,
  upload: Upload,
  wanted: readonly Attachment[],
  held: readonly Attachment[] = [],
): Promise<StudentMessageAttachment[]> {
  const files = wanted.flatMap(({ file, FileId }) => (file && !FileId ? [file] : []));
  const added = files.length ? await upload(service, files) : [];
  if (added.filter(({ FileId }) => FileId).length < files.length) {
    throw new ServiceError('unreadable');
  }
  return [
    ...held.map(({ file, FileSize, ...old }) => ({
      ...old,
      State: holds(wanted, old) ? AttachmentState.kept : AttachmentState.removed,
    })),
    ...added.map((one) => ({ ...one, State: AttachmentState.added })),
  ];
}

function save<Saved>(
  service: Service,
  method: 'post' | 'put',
  model: object,
  reply: Schema<Saved>,
): Promise<Saved> {
  const body = { model, returnRecord: true };
  return service[method]('business', 'teacher-mobile/StudentMessages', { body, reply });
}

function localTime(date: Date | undefined): string | undefined {
  return date && formatDate(date, TIME);
}
