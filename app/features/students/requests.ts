/*
 * Reads the children of a class and the details of one child from the service. The functions keep
 * no state: each gets the service and a signal with which its caller can abort the request. The
 * schema passed as reply decides the shape of the result, so callers see the names of the records
 * and not those of the service. What a schema can't do, dropping entries without an id and sorting
 * notes, happens here after the answer.
 */
import { at } from '#service/groups.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { Classrooms } from '#session/records.ts';
import { StudentSummary } from '#session/students.ts';
import { StudentClassHistory, StudentNote, StudentProfile } from './records';

/** The children of a class, or of the whole school, for the list of their records. */
export async function fetchClassStudentsV3(
  service: Service,
  classroomId: string,
  signal: AbortSignal,
): Promise<StudentSummary[]> {
  const options = { query: { classroomId, take: -1 }, reply: list(StudentSummary), signal };
  const students = await service.get('business', 'teacher-mobile/Students/v3', options);
  // A child without an id can't be asked for in the requests below, nor found again in a list by
  // StudentProfilePage.
  return students.filter(({ studentId }) => studentId);
}

/** The same for the classic area. */
export async function fetchClassroomStudents(
  service: Service,
  classroomId: string,
  signal: AbortSignal,
): Promise<StudentSummary[]> {
  const path = at`teacher-mobile/Students/Classroom/${classroomId}`;
  const students = await service.get('business', path, { reply: list(StudentSummary), signal });
  return students.filter(({ studentId }) => studentId);
}

export function fetchStudentProfile(
  service: Service,
  studentId: string,
  signal: AbortSignal,
): Promise<StudentProfile> {
  const path = at`teacher-mobile/Students/edit/${studentId}`;
  return service.get('business', path, { reply: StudentProfile, signal });
}

export function fetchClassHistory(service: Service, studentId: string, signal: AbortSignal) {
  const path = at`teacher-mobile/Students/${studentId}/ClassroomData`;
  return service.get('business', path, { reply: StudentClassHistory, signal });
}

/** The classes whose attendance the child is in, its main class first. */
export function fetchStudentClassrooms(service: Service, studentId: string, signal: AbortSignal) {
  const path = at`teacher-mobile/Students/${studentId}/Classrooms`;
  return service.get('business', path, { reply: Classrooms, signal });
}

/** The newest first; one without a date stands before all others. */
export async function fetchStudentNotes(
  service: Service,
  studentId: string,
  signal: AbortSignal,
): Promise<StudentNote[]> {
  const path = at`teacher-mobile/StudentNotes/Student/${studentId}`;
  const notes = await service.get('comment', path, { reply: list(StudentNote), signal });
  // A missing date counts as the greatest number. It is finite on purpose of the subtraction
  // below: two undated notes give 0 and keep their order, whereas Infinity minus Infinity would be
  // NaN.
  const timeOf = ({ date }: StudentNote) => date?.getTime() ?? Number.MAX_VALUE;
  // For times 1000 and 3000 the difference is 2000, above zero, so the later note goes first.
  // toSorted leaves the array of the reply as it was.
  return notes.toSorted((a, b) => timeOf(b) - timeOf(a));
}
