/*
 * Offers the children of a class in two groups: those with medicine in the month, under a title
 * with their number, then the others. The class list and the medicine list are fetched together
 * and matched by studentId. The picker is given the function that reads them, not a finished list.
 */
import type { App } from '#app.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { fetchClassStudents, type StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickChild } from '#ui/lists/pick-child.tsx';
import { fetchMedicineStudents } from '../requests';

interface Among {
  classroomId: string;
  month: Date;
  showing: StudentSummary;
}

/** Lets the user find a child of a class, those with medicine in the month first. */
export function pickStudent(
  { service, layers }: App,
  { classroomId, month, showing }: Among,
): Promise<StudentSummary | undefined> {
  const readChildren = async () => {
    const [all, withMedicine] = await Promise.all([
      fetchClassStudents(service, classroomId),
      // They are only put first: without them all are there, too.
      fetchMedicineStudents(service, { classroomId, date: month }).catch(() => []),
    ]);
    // Only the ids are used. The children shown come from the class list, so one that is in the
    // medicine reply alone doesn't appear.
    const ids = new Set(withMedicine.map(({ studentId }) => studentId));
    const first = all.filter(({ studentId }) => ids.has(studentId));
    // Also the way out when the medicine list failed to load: all children then share one group
    // without a title.
    if (first.length === 0) return all.map((child) => ({ ...child, group: '' }));
    // The number is of children, not of their requests: three of them in May 2024 give "Tháng
    // 5/2024 (3)".
    const title = `Có đơn dặn thuốc Tháng ${formatDate(month, 'M/yyyy')} (${first.length})`;
    return [
      ...first.map((child) => ({ ...child, group: title })),
      ...all
        .filter(({ studentId }) => !ids.has(studentId))
        .map((child) => ({ ...child, group: 'Học sinh khác' })),
    ];
  };
  return pickChild(layers, {
    title: t('student_list'),
    children: readChildren,
    groupOf: ({ group }) => group,
    withClass: classroomId === WHOLE_SCHOOL_ID,
    showing,
  });
}
