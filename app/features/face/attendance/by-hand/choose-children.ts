/*
 * Lets a teacher choose children for face attendance, either one for a face or several at once.
 * Both ways can read the children from the service through childrenToMark, which keeps those whose
 * status still allows the marking. The pickers show the sheet, and saving is left to the caller.
 */
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { fetchStudents } from '#features/attendance/requests.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import { pickChild } from '#ui/lists/pick-child.tsx';
import { pickChildren } from '#ui/lists/pick-children.tsx';
import type { Candidate } from '../recognition/match-faces';

/** Whether the children are of several classes, which are then named. */
export const hasClasses = ({ argumentClassroom }: FaceArgs) =>
  argumentClassroom.ClassroomId === WHOLE_SCHOOL_ID;

/** The children of the class who can be marked now; some stand first. */
async function childrenToMark(
  app: App,
  { argumentAttendanceFor, argumentClassroom, argumentDate }: FaceArgs,
  first: readonly Candidate[] = [],
): Promise<StudentAttendanceRow[]> {
  const { notAttend, attended } = AttendanceStatus;
  // With candidates A and B, A gets place 0, B gets 1 and everyone else 2, which puts the others
  // behind.
  const placeOf = ({ studentId }: StudentSummary) => {
    const index = first.findIndex(({ id }) => id === studentId);
    return index < 0 ? first.length : index;
  };
  // Marking as attended asks for those who are notAttend; any other purpose asks for those who
  // have attended.
  const children = await fetchStudents(app.service, {
    classroomId: argumentClassroom.ClassroomId ?? '',
    date: argumentDate,
    statuses: [argumentAttendanceFor === attended ? notAttend : attended],
    fullName: '',
  });
  // The sort is stable, so children with the same place keep the order of the reply.
  return children.toSorted((a, b) => placeOf(a) - placeOf(b));
}

/** Another child for a face: those whom it resembles first. */
export function chooseForFace(
  app: App,
  args: FaceArgs,
  candidates: readonly Candidate[],
): Promise<StudentAttendanceRow | undefined> {
  // The classic area offers the list that came with the arguments, so it makes no request here and
  // ignores the candidates.
  const isClassic = app.area === 'classic';
  return pickChild(app.layers, {
    title: t('change_student_face'),
    ...(isClassic && { subtitle: t('you_can_choose_another_student') }),
    children: isClassic
      ? (args.argumentStudentList ?? [])
      : () => childrenToMark(app, args, candidates),
    withClass: hasClasses(args),
  });
}

/** Several children at once. Closes once they are saved. */
export async function chooseByHand(
  app: App,
  args: FaceArgs,
  save: (children: readonly StudentAttendanceRow[]) => Promise<boolean>,
): Promise<void> {
  await pickChildren(app.layers, {
    title: t('Chọn học sinh điểm danh'),
    // Without candidates all places are 0, and the order of the reply stays.
    children: () => childrenToMark(app, args),
    withClass: hasClasses(args),
    confirm: t('Chọn'),
    save,
  });
}
