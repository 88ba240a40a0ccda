/*
 * Asks the service for comments on children, their totals and the ready sentences, and sends
 * changes to those sentences. The functions keep no state: they turn their arguments into a query
 * or body, write dates in the form chosen for that route, and name the record the reply is read
 * as. readCriteria alone may answer from the session's storage without a request. The comments
 * themselves are written through save.ts, which comes back here to read one after a lost answer.
 */
import { DAY, SHORT_MONTH_FIRST, TIME, TIME_WITH_MINUTE_TWICE } from '#service/date-forms.ts';
import { at } from '#service/groups.ts';
import { list, pageOf } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { CommentCriterion, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { Session } from '#session/session.ts';
import type { Page } from '#state/paged-list.ts';
import { formatDate } from '#text/dates.ts';
import { searchedName } from '#text/names.ts';
import {
  ClassCommentStats,
  CommentByDate,
  CommentCriterionKind,
  CommentCriterionTotals,
  CommentListStudent,
  CommentStats,
  type CommentStatus,
  CommentTemplate,
  StudentCommentDay,
  TodayPlan,
} from './records';

/**
 * The paths that hold an id are written out in full instead: a tag such as at gets each inserted
 * part as a value and couldn't tell this prefix from an id.
 */
const PATH = 'teacher-mobile/StudentComments';
const TEMPLATES = 'teacher-mobile/CommentTemplates';

export interface ClassDay {
  /** Absent for the whole school. */
  classroomId: string | undefined;
  day: Date;
}

export function fetchCommentTotals(
  service: Service,
  { classroomId = WHOLE_SCHOOL_ID, day }: ClassDay,
  signal: AbortSignal,
) {
  // The default for classroomId steps in for undefined only; an empty string or null would be sent
  // as it is.
  const query = { classroomId, selectedDate: formatDate(day, TIME) };
  return service.get('comment', `${PATH}/Total`, { query, reply: CommentStats, signal });
}

/** The same for each kind of criterion. */
export function fetchCommentTotalsByCriterion(
  service: Service,
  { classroomId, day }: ClassDay,
  signal: AbortSignal,
) {
  // Here classroomId goes out as given, so it is undefined for the whole school, where
  // fetchCommentTotals would send WHOLE_SCHOOL_ID.
  const query = { classroomId, selectedDate: formatDate(day, TIME) };
  const options = { query, reply: list(CommentCriterionTotals), signal };
  return service.get('comment', `${PATH}/Total/V2`, options);
}

/** Always of today. */
export function fetchCommentTotalsByClass(service: Service) {
  const options = { reply: list(ClassCommentStats) };
  return service.get('comment', `${PATH}/Total/ByClass/Today`, options);
}

export interface CommentQuery extends ClassDay {
  kind: CommentCriterionKind;
  /** Part of a name. */
  search?: string;
}

/** The children with one status. Who has none in the reply has the one that was asked for. */
export async function fetchCommentsByStatus(
  service: Service,
  { classroomId = WHOLE_SCHOOL_ID, day, kind, search = '' }: CommentQuery,
  status: CommentStatus,
  { skip, take }: Page,
  signal?: AbortSignal,
): Promise<CommentListStudent[]> {
  // An endless take asks for everything at once. JSON has no way to write Infinity, so 9999 goes
  // out in its place, and the reply is then read as a plain list, not as a page: take 20 gives
  // Take 20 and pageOf, take Infinity gives Take 9999 and list.
  const isPage = Number.isFinite(take);
  const body = {
    Skip: skip,
    Take: isPage ? take : 9999,
    ClassroomId: classroomId,
    SelectedDate: formatDate(day, TIME),
    Status: status,
    Key: searchedName(search) || undefined,
    DictionaryKey: kind === CommentCriterionKind.general ? undefined : kind,
  };
  const reply = isPage ? pageOf(CommentListStudent) : list(CommentListStudent);
  const options = { body, reply, signal };
  const rows = await service.ask('comment', `${PATH}/Paging/ByStatus`, options);
  // Only a missing status is filled in; one that the service sent stays, even if it differs from
  // the one asked for.
  return rows.map((row) => ({ ...row, status: row.status ?? status }));
}

/** The comment on one child on one day; nothing where there is none. */
export function fetchCommentByDate(
  service: Service,
  { studentId, day }: { studentId: string; day: Date },
  signal?: AbortSignal,
) {
  // This route gets its date in another form than the totals do. The forms go with the routes and
  // are not interchangeable.
  const query = { selectedDate: formatDate(day, SHORT_MONTH_FIRST) };
  const path = at`teacher-mobile/StudentComments/StudentBydate/${studentId}`;
  return service.get('comment', path, { query, reply: CommentByDate, signal });
}

/** All comments on a child in a period, day by day. */
export function fetchStudentComments(
  service: Service,
  { studentId, from, to }: { studentId: string; from: Date; to: Date },
  signal: AbortSignal,
) {
  const query = {
    fromDate: formatDate(from, TIME_WITH_MINUTE_TWICE),
    toDate: formatDate(to, TIME_WITH_MINUTE_TWICE),
  };
  const path = at`teacher-mobile/StudentComments/Student/${studentId}`;
  return service.get('comment', path, { query, reply: list(StudentCommentDay), signal });
}

export function fetchTodayPlan(
  service: Service,
  { classroomId, day }: ClassDay,
  signal: AbortSignal,
) {
  // Despite the name, the day is the caller's and isn't read from the clock.
  const query = { classroomId, selectedDate: formatDate(day, DAY) };
  return service.get('comment', `${PATH}/TodayPlan`, { query, reply: TodayPlan, signal });
}

/** What a comment can be about. Known since the sign-in, unless that request has failed. */
export async function readCriteria(
  { service, session }: { service: Service; session: Session },
  signal: AbortSignal,
): Promise<CommentCriterion[]> {
  // An empty stored list counts as unknown and leads to a request. The reply isn't stored here, so
  // until something else fills the storage each call asks again.
  const known = session.storage.read('cacheCommentCriteria') ?? [];
  if (known.length > 0) return known;
  const options = { reply: list(CommentCriterion), signal };
  return service.get('comment', 'teacher-mobile/CommentCriterias', options);
}

/**
 * The signal is optional because CriterionTemplates also reads the list to check on a save, and
 * that read isn't cancelled.
 */
export function fetchCommentTemplates(service: Service, criterionId: string, signal?: AbortSignal) {
  const path = at`teacher-mobile/CommentTemplates/CommentCriteria/${criterionId}`;
  return service.get('comment', path, { reply: list(CommentTemplate), signal });
}

/** Adds a sentence of the signed-in user's own. */
export function createCommentTemplate(
  { service, session }: { service: Service; session: Session },
  criterionId: string,
  commentContent: string,
  name: string,
): Promise<CommentTemplate> {
  const userId = session.login.User?.UserId;
  const model = { CommentCriteriaId: criterionId, commentContent, userId };
  // The record is wanted back for its CommentTemplateId: the list finds a sentence by that id when
  // it is changed or marked later.
  const body = { model, returnRecord: true };
  // The name comes from the Attempt in CriterionTemplates and travels beside the body, not in it.
  return service.post('comment', TEMPLATES, { body, reply: CommentTemplate, name });
}

export function updateCommentTemplate(
  { service, session }: { service: Service; session: Session },
  { CommentTemplateId }: CommentTemplate,
  commentContent: string,
): Promise<CommentTemplate> {
  // Read once, so that Created and Modified carry the same moment, by the clock of the device.
  const now = formatDate(new Date(), TIME);
  const user = session.login.User?.UserName;
  const model = {
    CommentTemplateId,
    commentContent,
    Created: now,
    CreatedBy: user,
    Modified: now,
    ModifiedBy: user,
  };
  const body = { model, returnRecord: true };
  return service.put('comment', TEMPLATES, { body, reply: CommentTemplate });
}

export function setCommentTemplateFavorite(
  service: Service,
  { CommentTemplateId, IsFavorite }: CommentTemplate,
) {
  // Sends the state that is wanted, not a toggle, so the caller sets IsFavorite on the template
  // beforehand. No reply is read; CriterionTemplates goes on with the template it has sent.
  const body = { commentTemplateId: CommentTemplateId, isFavorite: IsFavorite };
  const path = at`teacher-mobile/CommentTemplates/Favorite/${CommentTemplateId}`;
  return service.put('comment', path, { body });
}
