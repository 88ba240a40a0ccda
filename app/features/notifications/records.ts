import { looseObject, parse, pipe, transform } from 'valibot';
import { bool, int, record, type Schema, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';

const Item = record({
  Id: text,
  NotificationType: int,
  Title: text,
  NotificationText: text,
  CreatedDate: text,
  IsRead: bool,
});

const Extra = record({
  ...studentFields,
  StudentID: text,
  NotificationType: int,
  Id: text,
  Month: int,
  Year: int,
  ListClassroomId: text,
  RootStudentMessageId: text,
  StudentMessageId: text,
  ParentMessageId: text,
  RootMessageId: text,
  MedicineMessageId: text,
});

/** What a notification leads to. */
export interface Target {
  /** One of `NotificationKind`, or a number that the app doesn't know. */
  kind: number | undefined;
  student: StudentSummary;
  month: { month: number; year: number } | undefined;
  classroomId: string | undefined;
  /** Where it is about several classes. */
  classroomIds: string[];
  /** The parents' message, or the one that theirs is an answer to. */
  messageId: string | undefined;
  isAnswer: boolean;
  medicineId: string | undefined;
}

/** What happened, as it stands in a list or was tapped on the lock screen. */
export interface Notification {
  id: string;
  kind: number | undefined;
  title: string;
  /** HTML. */
  text: string;
  createdAt: Date | undefined;
  isRead: boolean;
  /** Without it, only the host knows where to go. */
  target: Target | undefined;
  /** As it came, for the host. */
  source: Fields;
}

export type Fields = Record<string, unknown>;

/** A row of the lists. */
export const Notification: Schema<Notification> = pipe(
  looseObject({}),
  transform((row) => notification(row, readFields(row.ExtraData))),
);

/**
 * What a tap outside the app brings: the data of a push message, or a notification that the host
 * wraps in the same way. Nothing when it doesn't say where to go.
 */
export function readTapped(data: unknown): Notification | undefined {
  const given = readFields(data) ?? {};
  const extra = readFields(given.ExtraData);
  if (!extra && !given.NotificationType) return undefined;
  return notification({ ...extra, ...given }, extra ?? {});
}

function notification(source: Fields, extra: Fields | undefined): Notification {
  const item = parse(Item, source);
  const about = extra && parse(Extra, extra);
  const { Month: month, Year: year } = about ?? {};
  return {
    id: item.Id || about?.Id || '',
    kind: item.NotificationType,
    title: item.Title ?? '',
    text: item.NotificationText ?? '',
    createdAt: readServerTime(item.CreatedDate),
    isRead: item.IsRead ?? false,
    target: about && {
      kind: about.NotificationType ?? item.NotificationType,
      student: studentSummary({ ...about, StudentId: about.StudentID || about.StudentId }),
      month: month && year ? { month, year } : undefined,
      classroomId: about.ClassroomId,
      classroomIds: about.ListClassroomId?.split(',').map((id) => id.trim()) ?? [],
      messageId: about.RootStudentMessageId || about.StudentMessageId || about.ParentMessageId,
      isAnswer: !!about.RootStudentMessageId,
      medicineId: about.RootMessageId || about.MedicineMessageId,
    },
    source: { ...source, ExtraData: extra },
  };
}

/** An object, or the JSON text of one. */
export function readFields(value: unknown): Fields | undefined {
  try {
    const read = typeof value === 'string' ? JSON.parse(value) : value;
    return typeof read === 'object' && read !== null && !Array.isArray(read) ? read : undefined;
  } catch {
    return undefined;
  }
}
