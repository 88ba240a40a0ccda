import type { App } from '#app.ts';
import type { Page } from '#state/paged-list.ts';
import { areas } from '../areas';
import { AttendanceStatus } from '../records';
import { type ClassDayQuery, fetchClassDay, fetchStudents } from '../requests';
import { type DayChild, type DayTab, groupOf, statusesOf } from './groups';

export interface DaySubject extends ClassDayQuery {
  /** Where each tab is a list of its own. */
  tab?: DayTab;
  fullName?: string;
}

/** Reads the children of a day from where the area has them. */
export async function readChildren(
  { area, service }: App,
  subject: DaySubject,
  { skip, take }: Page,
  signal: AbortSignal,
): Promise<DayChild[]> {
  const statuses = subject.tab ? statusesOf[subject.tab] : Object.values(AttendanceStatus);
  const page = { skip, take: Number.isFinite(take) ? take : -1 };
  const rows = areas[area].olderDayList
    ? await fetchClassDay(service, subject, signal)
    : await fetchStudents(service, { ...subject, ...page, statuses }, signal);
  return rows.map((row) => ({ ...row, group: groupOf(row) }));
}
