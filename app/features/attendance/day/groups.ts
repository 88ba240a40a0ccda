import { t } from '#text/translate.ts';
import type { Tone } from '#ui/tone.ts';
import type { AttendanceArea } from '../areas';
import { type AttendanceDashboard, AttendanceStatus } from '../records';
import { isAbsent, type StudentAttendanceRow } from '../rows';

export type DayTab = 'notAttend' | 'inSchool' | 'absent';
/** Unmarked children whose parents have asked for leave stand apart where the area wants it. */
export type GroupName = DayTab | 'leaveRequests';

/** A child's row with the group in which it stands on the screen. */
export interface DayChild extends StudentAttendanceRow {
  group: GroupName;
  /** What the row shows for a moment after the child was marked: how the day was before. */
  before?: StudentAttendanceRow | undefined;
}

export interface DayGroup {
  name: GroupName;
  title: string;
  /** Absent where the title says it. */
  count?: number | undefined;
  tone: Tone;
  rows: readonly DayChild[];
  /** They stand beside one another and don't fold. */
  sideBySide: boolean;
  expanded: boolean;
}

export function groupOf({ status, studentLeaveRequestId }: StudentAttendanceRow): GroupName {
  const tab = tabOfStatus(status);
  return tab === 'notAttend' && studentLeaveRequestId ? 'leaveRequests' : tab;
}

export function tabOf(group: GroupName): DayTab {
  return group === 'leaveRequests' ? 'notAttend' : group;
}

export function tabOfStatus(status: AttendanceStatus): DayTab {
  if (isAbsent(status)) return 'absent';
  return status === AttendanceStatus.notAttend ? 'notAttend' : 'inSchool';
}

export const statusesOf: Record<DayTab, AttendanceStatus[]> = {
  notAttend: [AttendanceStatus.notAttend],
  inSchool: [AttendanceStatus.attended, AttendanceStatus.goneHome],
  absent: [AttendanceStatus.absent, AttendanceStatus.absentNoPermission],
};

export function countsOf(figures: AttendanceDashboard): Record<DayTab, number> {
  const {
    NotCheckedIn = 0,
    TotalInSchool = 0,
    LeaveRequest = 0,
    LeaveRequestNoPermission = 0,
  } = figures;
  return {
    notAttend: NotCheckedIn,
    inSchool: TotalInSchool,
    absent: LeaveRequest + LeaveRequestNoPermission,
  };
}

/** The groups of an area that have children, in their order. */
export function groupsOf(
  { groups, countsInTitles }: Pick<AttendanceArea, 'groups' | 'countsInTitles'>,
  children: readonly DayChild[],
  folded: readonly GroupName[],
): DayGroup[] {
  // Without a group of their own, leave requests stand with the unmarked children.
  const fitting = (group: GroupName) =>
    groups.some(({ name }) => name === group) ? group : tabOf(group);
  return groups.flatMap(({ name, title, tone, order, sideBySide = false }) => {
    const rows = children.filter(({ group }) => fitting(group) === name);
    if (rows.length === 0) return [];
    if (order) rows.sort((a, b) => order(a.before ?? a, b.before ?? b));
    // A marked child counts where it belongs now, though it stays here for a moment.
    const count = children.filter((child) => fitting(groupOf(child)) === name).length;
    return {
      name,
      title: t(title, { quantity: count }),
      count: countsInTitles ? undefined : count,
      tone,
      rows,
      sideBySide,
      expanded: !folded.includes(name),
    };
  });
}
