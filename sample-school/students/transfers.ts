import { subDays } from 'date-fns';
import { MAIN_CLASS } from '../data/classes';
import { dayOf } from '../data/days';
import type { Child } from '../data/people';
import type { School } from '../school';

/** How many days ago the last children of each class have come to it, counted from its end. */
const CAME = [2, 100];

/** From which class a child came last; most have always been in theirs. */
export function transferOf(
  school: School,
  { StudentId, ClassroomId, ClassName }: Omit<Child, 'Family'>,
) {
  const children = school.childrenOf(ClassroomId);
  const fromEnd = children.length - 1 - children.findIndex((one) => one.StudentId === StudentId);
  const daysAgo = CAME[fromEnd];
  const old = school.classrooms.find(
    (one) => one.ClassType === MAIN_CLASS && one.ClassroomId !== ClassroomId,
  );
  if (!daysAgo || !old) return undefined;
  return {
    StudentId,
    OldClassName: old.ClassName,
    NewClassName: ClassName,
    TransferDate: `${dayOf(subDays(school.now(), daysAgo))}T00:00:00`,
  };
}
