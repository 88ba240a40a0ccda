/*
 * Holds the calls to the service for messages, answers and likes. Each builds its path, names the
 * schema that the reply is read by, and leaves errors to the caller, who may need to tell a
 * deleted message from a failed request. Those that take a signal hand it on, so that a load can
 * be cancelled.
 */
import { TIME_WITH_MINUTE_TWICE } from '#service/date-forms.ts';
import { at } from '#service/groups.ts';
import { bool, list, pageOf } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import type { Employee } from '#session/records.ts';
import type { Page } from '#state/paged-list.ts';
import { formatDate } from '#text/dates.ts';
import {
  ClassroomMessageItem,
  type MessageReadFilter,
  MessageThreadItem,
  ParentMessage,
  StudentMessage,
  StudentMessageReaction,
  type StudentMessageRow,
  StudentMessageSummary,
} from './records';
import { titledName } from './writer';

/**
 * For the calls that give the id in the body; the others write it into the path.
 */
const PATH = 'teacher-mobile/StudentMessages';

/** The children of a class with their newest messages; all of them at once. */
export function fetchClassMessages(
  service: Service,
  { classroomId, filter }: { classroomId: string; filter: MessageReadFilter },
  signal: AbortSignal,
): Promise<ClassroomMessageItem[]> {
  const path = at`teacher-mobile/StudentMessages/Classroom/${classroomId}`;
  // The moment of the call, taken anew each time, so a later refresh asks for a later time.
  const selectedDate = formatDate(new Date(), TIME_WITH_MINUTE_TWICE);
  // One page of up to 9999 children stands in for all of them, so the caller has no paging to do.
  const query = { selectedDate, status: filter, skip: 0, take: 9999 };
  return service.get('business', path, { query, reply: list(ClassroomMessageItem), signal });
}

/** The same for a teacher's own class in the classic area. */
export function fetchOwnClassMessages(
  service: Service,
  { classroomId, filter }: { classroomId: string; filter: MessageReadFilter },
  signal: AbortSignal,
): Promise<ClassroomMessageItem[]> {
  // Here the filter is part of the path, not of the query: the unread ones of a class end in `/1`.
  const path = at`teacher-mobile/StudentMessages/${classroomId}/${String(filter)}`;
  return service.get('business', path, { reply: list(ClassroomMessageItem), signal });
}

/** A child's messages, the newest first. The service gives ten at a time. */
export function fetchStudentMessages(
  service: Service,
  studentId: string,
  page: Page,
  signal?: AbortSignal,
): Promise<StudentMessageRow[]> {
  // The page goes in the body along with the child, unlike in the profile, which puts `skip` and
  // `take` in the query.
  const body = { studentId, ...page, status: -1 };
  const reply = pageOf(StudentMessageSummary);
  return service.ask('business', `${PATH}/Student`, { body, reply, signal });
}

/** The same for the profile of the child. */
export function fetchParentMessages(
  service: Service,
  studentId: string,
  { skip, take }: Page,
  signal?: AbortSignal,
): Promise<ParentMessage[]> {
  const path = at`teacher-mobile/StudentMessages/Student/${studentId}`;
  const options = { query: { skip, take }, reply: pageOf(ParentMessage), signal };
  return service.get('business', path, options);
}

/**
 * Rejects when the message cannot be read. Deleting counts on this: an error that says it is gone
 * proves that the deletion went through.
 */
export function fetchMessage(service: Service, id: string, signal?: AbortSignal) {
  const path = at`teacher-mobile/StudentMessages/${id}`;
  return service.get('business', path, { reply: StudentMessage, signal });
}

/**
 * Gives the answers to the message itself; the answers to those are nested in each.
 */
export function fetchReplies(service: Service, id: string, signal?: AbortSignal) {
  const path = at`teacher-mobile/StudentMessages/reply/${id}`;
  return service.get('business', path, { reply: list(MessageThreadItem), signal });
}

/** All that was written about the child counts as read by the school. */
export function markStudentMessagesRead(service: Service, studentId: string | undefined) {
  // No schema is given, so nothing is read from the answer; it matters only whether the call
  // fails.
  return service.put('business', at`teacher-mobile/StudentMessages/Read/Student/${studentId}`);
}

/** Gives false where the service refuses. */
export function approveMessage(service: Service, id: string): Promise<boolean> {
  const path = at`teacher-mobile/StudentMessages/Approve/${id}`;
  // The refusal comes as a reply and not as an error, so a caller that ignores the result would
  // miss it. `confirmMessage` throws for it.
  return service.put('business', path, { reply: bool });
}

/** Deletes a message or an answer. */
export async function deleteMessage(service: Service, id: string): Promise<void> {
  await service.delete('business', PATH, { body: { id } });
}

/**
 * Tells the state that is wanted, not a flip of the present one. Sending the same like again
 * therefore asks for nothing new.
 */
export interface Like {
  /** A message or an answer. */
  id: string;
  isLove: boolean;
}

/**
 * The name and role of the teacher go along with the like. Taking it back sends the same body with
 * `IsLove` false, to the same path. A teacher without a role sends an empty one.
 */
export async function putLike(service: Service, { id, isLove }: Like, teacher: Employee) {
  const body = {
    ReactionType: 2,
    IsLove: isLove,
    CreatorFullName: titledName(teacher),
    RoleName: teacher.Role?.RoleName ?? '',
  };
  const path = at`teacher-mobile/StudentMessageReactions/${id}/Like`;
  await service.put('business', path, { body });
}

/**
 * Serves the list of names and also the check whether one's own like has arrived, so both go by
 * the same reply.
 */
export function fetchReactions(service: Service, id: string) {
  const path = at`teacher-mobile/StudentMessageReactions/${id}/Likes`;
  return service.get('business', path, { reply: list(StudentMessageReaction) });
}
