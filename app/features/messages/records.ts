/*
 * Describes the replies of the service about messages and turns them into the shapes that the
 * pages use. Messages and answers are checked as records with the service's own field names and
 * then transformed, with `readWriting` filling the part they share and `readMessage` adding what
 * only a message has. The items of a class, the messages of a profile, the attachments and the
 * reactions keep the service's names.
 */
import { check, lazy, picklist, pipe, transform } from 'valibot';
import {
  bool,
  int,
  list,
  personName,
  type Read,
  record,
  type Schema,
  text,
} from '#service/reply.ts';
import { fileFields } from '#service/uploads.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { readServerTime } from '#text/dates.ts';
import type { Photo } from '#ui/pictures/photo-address.ts';

/**
 * These numbers go to the service as they are, in the query or in the path. Note that `all` is 0
 * and so falsy.
 */
export const MessageReadFilter = { all: 0, notRead: 1, read: 2 } as const;
export type MessageReadFilter = (typeof MessageReadFilter)[keyof typeof MessageReadFilter];

/**
 * The numbers are the service's own: `StudentMessage` and `StudentMessageSummary` accept them by
 * this list, so a new status has to be added here.
 */
export const MessageStatus = { waiting: 1, confirmed: 2 } as const;
export type MessageStatus = (typeof MessageStatus)[keyof typeof MessageStatus];

/** A child with the newest of the messages about it. */
export const ClassroomMessageItem = record({
  FullName: personName,
  StudentId: text,
  AvatarUrl: text,
  CreatorFullName: personName,
  MessageContent: text,
  AttachmentCount: int,
  /** Absent counts as unread. */
  IsRead: bool,
  Modified: text,
  NickName: personName,
  ClassName: text,
});
export type ClassroomMessageItem = Read<typeof ClassroomMessageItem>;

/** A stored picture. Whoever changes its message sends it back as it came. */
export const StudentMessageAttachment = record({
  StudentMessageId: text,
  StudentMessageAttachmentId: text,
  AttachmentId: text,
  ...fileFields,
  AttachmentUrl: text,
});
export type StudentMessageAttachment = Read<typeof StudentMessageAttachment>;

/** A picture of a message. One that was added here is on the device, until it is stored too. */
export interface Attachment extends StudentMessageAttachment {
  /**
   * Set for a picture from the device; those read from a reply do not have it.
   */
  file?: File;
}

/**
 * The file goes first, so a picture that was just added can be seen before it has an address.
 */
export function photoOf({ file, AttachmentUrl }: Attachment): Photo | undefined {
  return file ?? AttachmentUrl;
}

/** What a message and an answer have in common. */
export interface Writing {
  /**
   * Names a message and an answer alike, which is why liking and deleting work for both with the
   * id alone.
   */
  readonly id: string;
  messageContent: string;
  /**
   * Empty rather than undefined when a reply names no pictures, so it can be mapped without a
   * check.
   */
  attachments: readonly Attachment[];
  avatarUrl: string | undefined;
  creatorFullName: string | undefined;
  creatorRoleName: string | undefined;
  /**
   * Includes one's own like when `isLove` is set.
   */
  loveCount: number;
  isLove: boolean;
}

/** An answer, with the answers to it. */
export interface MessageThreadItem extends Writing {
  /**
   * Nested to any depth when read from the thread, but empty for the `latestReply` of a row.
   */
  readonly answers: readonly MessageThreadItem[];
  creatorId: string | undefined;
  created: Date | undefined;
  modified: Date | undefined;
}

export interface StudentMessageDetail extends Writing {
  /**
   * Undefined in the rows of a child's list, as that reply is not read for it. Whoever needs the
   * child there must know it from elsewhere.
   */
  studentId: string | undefined;
  startDate: Date | undefined;
  endDate: Date | undefined;
  created: Date | undefined;
  status: MessageStatus | undefined;
  tavoId: string | undefined;
  isByParent: boolean;
  /** What its writer is to the child, such as "Mẹ". */
  relationshipName: string | undefined;
}

/** A message in the list of a child. */
export interface StudentMessageRow extends StudentMessageDetail {
  replyCount: number;
  /**
   * Undefined when the reply has no `ReplyId` or when that equals `WHOLE_SCHOOL_ID`, which here
   * stands for no answer. It has neither the id of its writer nor the time of its creation, only
   * that of its change.
   */
  latestReply: MessageThreadItem | undefined;
}

/**
 * The value of `CreatorType` that makes a message one by a parent.
 */
const CREATED_BY_PARENT = 2;

/**
 * Spread into several records, so a field added here is read for messages, for answers and for the
 * rows of a list. `readWriting` must then pass it on too, or it is lost in the transform.
 */
const written = {
  StudentMessageId: text,
  MessageContent: text,
  CreatorFullName: personName,
  CreatorRoleName: text,
  Created: text,
  LoveCount: int,
  IsLove: bool,
};

/**
 * The same for messages alone; answers have no status, period or relationship.
 */
const ofMessage = {
  ...written,
  StartDate: text,
  EndDate: text,
  Status: picklist(Object.values(MessageStatus)),
  CreatorType: int,
  RelationshipName: text,
};

/**
 * Reads a single message. A reply without an id is refused by the check, which runs before the
 * transform: afterwards an absent id would be an empty string and look like a value.
 */
export const StudentMessage: Schema<StudentMessageDetail> = pipe(
  record({
    ...ofMessage,
    AvatarUrl: text,
    StudentId: text,
    TavoId: text,
    Attachments: list(StudentMessageAttachment),
  }),
  check(({ StudentMessageId }) => !!StudentMessageId),
  transform((reply) => ({
    ...readMessage(reply),
    attachments: reply.Attachments ?? [],
    avatarUrl: reply.AvatarUrl,
    studentId: reply.StudentId,
    tavoId: reply.TavoId,
  })),
);

/**
 * Answers hold answers, so the schema refers to itself. `lazy` puts that off until a reply is
 * read, as the constant is not yet set while it is being built, and the written type is needed
 * because TypeScript cannot infer one from itself.
 */
export const MessageThreadItem: Schema<MessageThreadItem> = pipe(
  record({
    ...written,
    AvatarUrl: text,
    CreatorId: text,
    Modified: text,
    Attachments: list(StudentMessageAttachment),
    Messages: list(lazy(() => MessageThreadItem)),
  }),
  check(({ StudentMessageId }) => !!StudentMessageId),
  transform((reply) => ({
    ...readWriting(reply),
    attachments: reply.Attachments ?? [],
    avatarUrl: reply.AvatarUrl,
    creatorId: reply.CreatorId,
    modified: readServerTime(reply.Modified),
    answers: reply.Messages ?? [],
  })),
);

/** Has the latest answer folded in. */
export const StudentMessageSummary: Schema<StudentMessageRow> = pipe(
  record({
    ...ofMessage,
    CreatorTavoId: text,
    CreatorAvatar: text,
    MessageAttachments: list(StudentMessageAttachment),
    ReplyCount: int,
    ReplyId: text,
    ReplyFullName: personName,
    ReplyAvatar: text,
    ReplyRoleName: text,
    ReplyContent: text,
    ReplyAttachment: StudentMessageAttachment,
    ReplyModified: text,
    ReplyLoveCount: int,
    ReplyIsLove: bool,
  }),
  transform((reply) => ({
    ...readMessage(reply),
    attachments: reply.MessageAttachments ?? [],
    avatarUrl: reply.CreatorAvatar,
    studentId: undefined,
    tavoId: reply.CreatorTavoId,
    replyCount: reply.ReplyCount ?? 0,
    latestReply:
      reply.ReplyId && reply.ReplyId !== WHOLE_SCHOOL_ID
        ? {
            ...readWriting({
              StudentMessageId: reply.ReplyId,
              MessageContent: reply.ReplyContent,
              CreatorFullName: reply.ReplyFullName,
              CreatorRoleName: reply.ReplyRoleName,
              LoveCount: reply.ReplyLoveCount,
              IsLove: reply.ReplyIsLove,
            }),
            attachments: reply.ReplyAttachment ? [reply.ReplyAttachment] : [],
            avatarUrl: reply.ReplyAvatar,
            creatorId: undefined,
            modified: readServerTime(reply.ReplyModified),
            answers: [],
          }
        : undefined,
  })),
);

/**
 * These two are there for their types, which say what the functions below accept. They take any
 * reply with at least these fields, whatever else its record holds.
 */
const Written = record(written);
const OfMessage = record(ofMessage);

/**
 * Absent texts become empty, an absent count 0 and an absent like false, so pages need no checks
 * for these. Names and roles stay undefined, which lets a page leave them out.
 */
function readWriting(reply: Read<typeof Written>) {
  return {
    id: reply.StudentMessageId ?? '',
    messageContent: reply.MessageContent ?? '',
    creatorFullName: reply.CreatorFullName,
    creatorRoleName: reply.CreatorRoleName,
    created: readServerTime(reply.Created),
    loveCount: reply.LoveCount ?? 0,
    isLove: reply.IsLove ?? false,
  };
}

/**
 * A message without a `CreatorType` counts as one by the school, since only the one number makes
 * it a parent's.
 */
function readMessage(reply: Read<typeof OfMessage>) {
  return {
    ...readWriting(reply),
    startDate: readServerTime(reply.StartDate),
    endDate: readServerTime(reply.EndDate),
    status: reply.Status,
    isByParent: reply.CreatorType === CREATED_BY_PARENT,
    relationshipName: reply.RelationshipName,
  };
}

/** A message as the profile of a child shows it. */
export const ParentMessage = record({
  ParentMessageId: text,
  MessageContent: text,
  MessageDate: text,
  StartDate: text,
  EndDate: text,
  Status: int,
  ReplyCount: int,
  Created: text,
  Modified: text,
  Attachments: list(record({ ParentMessageAttachmentId: text, FileName: text })),
});
export type ParentMessage = Read<typeof ParentMessage>;

/** Who likes a message or an answer. */
export const StudentMessageReaction = record({
  StudentMessageReactionId: text,
  CreatorId: text,
  LinkAvatar: text,
  NickName: personName,
  CreatorFullName: personName,
  RoleName: text,
});
