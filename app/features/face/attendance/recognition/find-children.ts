/*
 * Finds out which children on a photo may be marked under the given arguments. The classic area
 * compares the recognised persons with the list it was given. The others settle the candidates
 * with `matchFaces`, fetch the students' details and let `ofClass` sort out those who don't
 * belong. Children outside the class are reported to the log by name, and the rows that remain
 * carry the status and class to be shown.
 */
import type { App } from '#app.ts';
import { AttendanceStatus, type StudentAttendanceDetail } from '#features/attendance/records.ts';
import { fetchStudentsById } from '#features/attendance/requests.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { type Classroom, EClassType, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { hasAttendanceManagerRole } from '#session/roles.ts';
import { studentSummary } from '#session/students.ts';
import { recognise } from '../../recognise';
import { type FaceMatch, keepMatches, matchFaces } from './match-faces';
import type { RecognitionLog } from './recognition-log';

export type ChildMatch = FaceMatch<StudentAttendanceRow>;

export interface FoundChildren {
  matches: readonly ChildMatch[];
  /** Of the request that found them. */
  requestId: string;
}

/** The children on a photo whom the user may mark. Fails when the school can't say who they are. */
export async function findChildren(
  app: App,
  photo: File,
  args: FaceArgs,
  log: RecognitionLog,
  signal: AbortSignal,
): Promise<FoundChildren> {
  const isClassic = app.area === 'classic';
  const operation = isClassic ? 'recognize' : 'recognizeTopK';
  // Called per failed attempt, so the log can hold failures even when a later attempt succeeds.
  const onFailure = (requestId: string, reason: string) => log.attemptFailed(requestId, reason);
  const found = await recognise(app, operation, photo, { signal, onFailure });
  // No usable reply counts as nobody found. The empty `requestId` goes with empty `matches`, for
  // which there is nothing to confirm.
  if (!found) return { matches: [], requestId: '' };
  const { persons, requestId } = found;
  if (isClassic)
    return { matches: amongKnown(persons, args.argumentStudentList ?? [], log), requestId };

  // Settled before the students are fetched, so each child is asked for once, and candidates who
  // lost their place aren't asked for at all.
  const matches = matchFaces(persons);
  if (matches.length === 0) return { matches: [], requestId };
  const ids = matches.map(({ candidate }) => candidate.id);
  const details = await fetchStudentsById(app.service, ids, args.argumentDate, signal);
  return { matches: ofClass(app, matches, details, args, log), requestId };
}

/** The classic area knows the children of its class already, and is told one person for each face. */
function amongKnown(
  persons: readonly { id: string; name: string; conf: number }[],
  children: readonly StudentAttendanceRow[],
  log: RecognitionLog,
): ChildMatch[] {
  // Keeps the first appearance of an id: child, stranger, child becomes child, stranger. Without
  // it a child would get two cards, and a stranger would be logged twice.
  const isFirst = ({ id }: { id: string }, index: number) =>
    persons.findIndex((other) => other.id === id) === index;
  // One person per face means that everybody is the best of their face and there are no other
  // candidates to offer.
  const matches = persons.filter(isFirst).map((candidate) => ({
    candidate,
    student: children.find(({ studentId }) => studentId === candidate.id),
    isBest: true,
    faceCandidates: [],
  }));
  const strangers = matches.filter(({ student }) => !student);
  if (strangers.length > 0) log.otherClass(strangers.map(({ candidate }) => candidate.name));
  return matches.flatMap(({ student, ...match }) => (student ? { ...match, student } : []));
}

function ofClass(
  app: App,
  matches: readonly FaceMatch[],
  details: readonly StudentAttendanceDetail[],
  args: FaceArgs,
  log: RecognitionLog,
): ChildMatch[] {
  const detailOf = ({ candidate }: { candidate: { id: string } }) =>
    details.find(({ StudentId }) => StudentId === candidate.id);
  // Two passes, because the reasons differ. Persons without student details are dropped without a
  // word; the second pass drops children of other classes and collects them for the log.
  // `keepMatches` in both hands the best place on to the next candidate of the face.
  const children = keepMatches(matches, (match) => !!detailOf(match));
  const others: StudentAttendanceDetail[] = [];
  const kept = keepMatches(children, (match) => {
    const detail = detailOf(match) ?? {};
    const belongs = mayMark(app, detail, args.argumentClassroom);
    if (!belongs) others.push(detail);
    return belongs;
  });
  if (others.length > 0) log.otherClass(others.map(({ FullName }) => FullName));
  return kept.map((match, index) => ({
    ...match,
    isBest: match.isBest || index === 0,
    student: childAsShown(detailOf(match) ?? {}, args),
  }));
}

/**
 * A child who is recorded absent may come all the same. An extra class has its own state of the same
 * child, which only its list tells.
 */
function childAsShown(
  detail: StudentAttendanceDetail,
  { argumentClassroom, argumentStudentList = [] }: FaceArgs,
): StudentAttendanceRow {
  // The listed row comes first. A child who isn't listed starts from the details as not attending.
  const listed = argumentStudentList.find(({ studentId }) => studentId === detail.StudentId);
  const child = listed ?? { ...studentSummary(detail), status: AttendanceStatus.notAttend };
  if (!isSubClass(argumentClassroom)) {
    // The fetched status wins over the listed one: a child listed as not attending but fetched as
    // absent is shown absent. Without a fetched status the row keeps its own.
    return { ...child, status: detail.AttendanceStatus ?? child.status };
  }
  const { ClassroomId: classroomId, ClassName: className } = argumentClassroom;
  // The fetched status is deliberately not applied for a sub class. The row gets that class's id
  // and name, so the mark is recorded there and not in the child's usual class.
  return { ...child, classroomId, className };
}

function mayMark(
  { session }: App,
  { ClassroomId, ExtraClassrooms = [] }: StudentAttendanceDetail,
  classroom: Classroom,
): boolean {
  // A classroom without an id is treated as the whole school, where everyone may be marked.
  const { ClassroomId: id = WHOLE_SCHOOL_ID } = classroom;
  if (id === WHOLE_SCHOOL_ID) return true;
  // Stands before the check of roles, so membership of the sub class is required even of someone
  // who may mark all children.
  if (isSubClass(classroom)) return ExtraClassrooms.some((extra) => extra.ClassroomId === id);
  const mayMarkAll =
    hasAttendanceManagerRole(session.login) || session.options.AllowTeacherAttendanceWholeSchool;
  return mayMarkAll || ClassroomId === id;
}

/**
 * The whole school never counts as a sub class, whatever its `ClassType`.
 */
function isSubClass({ ClassType, ClassroomId }: Classroom): boolean {
  return ClassType === EClassType.subClass && ClassroomId !== WHOLE_SCHOOL_ID;
}
