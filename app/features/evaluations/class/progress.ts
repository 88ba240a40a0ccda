/*
 * Sorts the children of a class by how far their evaluation has come, for the folding groups and
 * for the tabs. Both rest on the same two tests of the counts in a record.
 */
import type { ClassEvaluationDetail, StudentEvaluation } from '../records';

export type Progress = 'new' | 'unfinished' | 'finished' | 'sent';

/** In the order of their groups. */
const inOrder: readonly Progress[] = ['new', 'unfinished', 'finished', 'sent'];

interface ProgressGroup {
  progress: Progress;
  children: readonly StudentEvaluation[];
}

export function hasLevels({ evaluatedCount }: StudentEvaluation): boolean {
  return evaluatedCount > 0;
}

export function isFinished({ evaluatedCount, criteriaCount }: StudentEvaluation): boolean {
  // True for 0 of 0 as well, so a caller who needs at least one level must ask hasLevels too.
  return evaluatedCount >= criteriaCount;
}

/** Every child is in one group; groups without children are left out. */
export function groupByProgress({ children, isSent }: ClassEvaluationDetail): ProgressGroup[] {
  const progressOf = (child: StudentEvaluation): Progress => {
    // Comes first, so a child without levels stays new even in a class that was sent, or when
    // there are no criteria.
    if (!hasLevels(child)) return 'new';
    if (isSent && child.isSent) return 'sent';
    return isFinished(child) ? 'finished' : 'unfinished';
  };
  return inOrder
    .map((progress) => ({
      progress,
      children: children.filter((child) => progressOf(child) === progress),
    }))
    .filter((group) => group.children.length > 0);
}

export type Tab = 'all' | 'evaluated' | 'notEvaluated';

/** The children behind a tab. */
export function childrenOfTab(detail: ClassEvaluationDetail, tab: Tab): StudentEvaluation[] {
  const { children } = detail;
  if (tab === 'evaluated') return children.filter(hasLevels);
  if (tab === 'notEvaluated') return children.filter((child) => !hasLevels(child));
  // Follows the order of the groups: new children first, sent ones last.
  return groupByProgress(detail).flatMap((group) => group.children);
}
