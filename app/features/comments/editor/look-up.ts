import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { type Occasion, readUncommented } from '../pick-uncommented';
import type { DayComment } from '../records';
import { fetchCommentByDate } from '../requests';

/** What the service has of the chosen children on the chosen day. */
export interface Found {
  /** Several children have none. */
  comment?: DayComment | undefined;
  /** Whom a comment can be sent to: not those whom a colleague was faster to write about. */
  receivers: readonly StudentSummary[];
}

export async function lookUp(
  app: App,
  children: readonly StudentSummary[],
  occasion: Occasion,
  signal: AbortSignal,
): Promise<Found> {
  const [child, ...others] = children;
  if (child && others.length === 0) {
    const of = { studentId: child.studentId, day: occasion.day };
    const comment = await fetchCommentByDate(app.service, of, signal);
    return { comment: comment ?? undefined, receivers: children };
  }
  const without = await readUncommented(app, occasion, signal);
  const ids = new Set(without.map(({ studentId }) => studentId));
  return { receivers: children.filter(({ studentId }) => ids.has(studentId)) };
}
