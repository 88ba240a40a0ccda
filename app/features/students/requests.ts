import { at } from '#service/groups.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { StudentSummary } from '#session/students.ts';

/** The children of a class, or of the whole school. */
export async function fetchClassStudents(
  service: Service,
  classroomId: string,
  signal?: AbortSignal,
): Promise<StudentSummary[]> {
  const options = { query: { classroomId, take: '-1' }, reply: list(StudentSummary), signal };
  const students = await service.get('business', 'teacher-mobile/Students', options);
  return students.filter(({ studentId }) => studentId);
}

export function fetchStudent(
  service: Service,
  studentId: string,
  signal?: AbortSignal,
): Promise<StudentSummary> {
  const path = at`teacher-mobile/Students/edit/${studentId}`;
  return service.get('business', path, { reply: StudentSummary, signal });
}
