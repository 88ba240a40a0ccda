/*
 * Turns what a teacher has written into a record and sends it to the service, for a message to a
 * child and for an answer below one alike. The saving functions build their record with
 * `recordOf`, which stamps author and times as for a new one. An edit then lays the old values
 * that must survive over it. `save` brings both kinds to the same address, so it is the parent
 * fields that make a record an answer. Pictures go up through separate functions, and a record
 * just carries the attachments that `written` holds.
 */
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { TIME } from '#service/date-forms.ts';
import type { Schema } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { uploadKind, uploadPhoto, uploadPhotos } from '#service/uploads.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { Session } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import {
  MessageStatus,
  MessageThreadItem,
  StudentMessage,
  StudentMessageAttachment,
  type StudentMessageDetail,
} from './records';
import { titledName } from './writer';
import type { Written } from './writing-edits';

/**
 * Goes along as `State`: `added` with a post, `changed` with a put. The two must agree when
 * another way of saving is added.
 */
const RecordState = { added: 1, changed: 2 } as const;

export function sendNewReminder(
  { service, session }: App,
  student: StudentSummary,
  written: Written,
  { name, time }: Entry,
): Promise<StudentMessageDetail> {
  // The dates come from the time of the entry and not from the clock at this moment. Its name goes
  // with the request, which the edits do without.
  return save(service, 'post', recordOf(session, student, written, time), StudentMessage, name);
}

export function saveEditedReminder(
  { service, session }: App,
  student: StudentSummary,
  written: Written,
  message: StudentMessageDetail,
): Promise<StudentMessageDetail> {
  // Keys after the spread win. Of the current time just `Modified` is left, since the start, the
  // end and the creation are put back from the message. Moved above the spread, they would be
  // lost.
  const record = {
    ...recordOf(session, student, written, new Date()),
    StudentMessageId: message.id,
    StartDate: localTime(message.startDate),
    EndDate: localTime(message.endDate),
    Status: message.status,
    Created: localTime(message.created),
    State: RecordState.changed,
  };
  return save(service, 'put', record, StudentMessage);
}

/** Where an answer stands: under a message, and there under the first answer of its thread. */
export interface Place {
  messageId: string;
  /**
   * Undefined when the answer opens a thread of its own directly under the message.
   */
  rootId: string | undefined;
}

export function sendReply(
  { service, session }: App,
  student: StudentSummary,
  written: Written,
  place: Place,
  { name, time }: Entry,
): Promise<MessageThreadItem> {
  const record = recordOf(session, student, written, time, place);
  return save(service, 'post', record, MessageThreadItem, name);
}

export function saveEditedReply(
  { service, session }: App,
  student: StudentSummary,
  written: Written,
  place: Place,
  reply: MessageThreadItem,
): Promise<MessageThreadItem> {
  // Author and time of creation stay those of the answer, while the remaining dates take the time
  // of the edit.
  const record = {
    ...recordOf(session, student, written, new Date(), place),
    StudentMessageId: reply.id,
    CreatorId: reply.creatorId,
    CreatorRoleName: reply.creatorRoleName,
    Created: localTime(reply.created),
    State: RecordState.changed,
  };
  return save(service, 'put', record, MessageThreadItem);
}

function recordOf(
  { teacher, classroom }: Session,
  student: StudentSummary,
  { text, attachments, attachmentCount }: Written,
  time: Date,
  place?: Place,
) {
  const now = localTime(time);
  // Falls back to the class of the session just for null or undefined; an empty id would stay.
  const classroomId = student.classroomId ?? classroom.ClassroomId;
  // Stays undefined for a message, and spreading that adds no keys. A place of message "m1"
  // without a root gives the parent "m1" and an undefined `ReplyForId`.
  const ofAnswer = place && {
    ParentStudentMessageId: place.messageId,
    ReplyForId: place.rootId,
    ApproveId: teacher.EmployeeId,
    ApproveDate: now,
  };
  return {
    ...ofAnswer,
    StudentID: student.studentId,
    // Filed under the whole school, which may be a manager's own class, it would be in none.
    ClassroomId: classroomId === WHOLE_SCHOOL_ID ? undefined : classroomId,
    MessageContent: text,
    StartDate: now,
    EndDate: now,
    Status: MessageStatus.waiting as MessageStatus | undefined,
    CreatorId: teacher.EmployeeId,
    CreatorType: 1,
    CreatorFullName: titledName(teacher),
    CreatorRoleName: teacher.Role?.RoleName,
    AttachmentCount: attachmentCount,
    Created: now,
    CreatedBy: teacher.FullName,
    Modified: now,
    ModifiedBy: teacher.FullName,
    State: RecordState.added as number,
    Attachments: attachments,
    RelationshipName: 'Giáo viên',
  };
}

export function uploadForMessage(service: Service, files: File[]) {
  return uploadPhotos(service, uploadKind.message, files, StudentMessageAttachment);
}

/** The service has another address for the one picture of an answer. */
export function uploadForReply(service: Service, files: File[]) {
  // The uploads run side by side, yet the results keep the order of `files`. One failure rejects
  // the whole, though the other uploads go on.
  return Promise.all(
    files.map((file) => uploadPhoto(service, uploadKind.message, file, StudentMessageAttachment)),
  );
}

function save<Saved>(
  service: Service,
  method: 'post' | 'put',
  model: object,
  reply: Schema<Saved>,
  name?: string,
): Promise<Saved> {
  const body = { model, returnRecord: true };
  return service[method]('business', 'teacher-mobile/StudentMessages', { body, reply, name });
}

function localTime(date: Date | undefined): string | undefined {
  // A missing date stays undefined instead of being formatted.
  return date && formatDate(date, TIME);
}
