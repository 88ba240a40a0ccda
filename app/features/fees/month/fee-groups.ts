/*
 * Searches the children of a month by name and nickname, then splits them into those who owe and
 * those who are collected. The waiting filter narrows the first group and empties the second.
 * Groups left without children are dropped, so an empty result means that nobody was found.
 */
import { nameMatches } from '#text/names.ts';
import { EConfirmPaymentStatus, isCollected, type StudentFeeSummary } from '../records';

export type FeeFilter = typeof EConfirmPaymentStatus.all | typeof EConfirmPaymentStatus.waiting;

export interface FeeGroup {
  name: 'owing' | 'collected';
  students: StudentFeeSummary[];
}

/** The children of a month: first those who owe, and of these first whose parents wait for a word. */
export function groupStudents(
  students: readonly StudentFeeSummary[],
  { filter, search }: { filter: FeeFilter; search: string },
): FeeGroup[] {
  const { all, waiting } = EConfirmPaymentStatus;
  const found = students.filter(({ fullName, nickName }) =>
    nameMatches(search, fullName, nickName),
  );
  const owing = found.filter((student) => !isCollected(student));
  const isWaiting = ({ confirmStatus }: StudentFeeSummary) => confirmStatus === waiting;
  // Filtering twice keeps the given order within each part: Lê An, Vũ Chi (waiting), Lý Én become
  // Vũ Chi, Lê An, Lý Én.
  const others = owing.filter((student) => !isWaiting(student));
  const groups: FeeGroup[] = [
    { name: 'owing', students: [...owing.filter(isWaiting), ...(filter === all ? others : [])] },
    { name: 'collected', students: filter === all ? found.filter(isCollected) : [] },
  ];
  return groups.filter((group) => group.students.length > 0);
}
