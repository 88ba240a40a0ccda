import type { Area } from '#session/roles.ts';
import { type TextKey, t } from '#text/translate.ts';
import type { Tone } from '#ui/tone.ts';
import { type AttendanceDashboard, AttendanceStatus } from '../records';
import { hasGoneHome, isAbsent, type StudentAttendanceRow } from '../rows';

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

interface GroupLook {
  name: GroupName;
  title: TextKey;
  tone: Tone;
  order?: (a: StudentAttendanceRow, b: StudentAttendanceRow) => number;
}

const byDeparture: GroupLook['order'] = (a, b) => Number(hasGoneHome(a)) - Number(hasGoneHome(b));
const byRequest: GroupLook['order'] = (a, b) =>
  (b.sendDate?.getTime() ?? 0) - (a.sendDate?.getTime() ?? 0);

const looks: Record<Area, GroupLook[]> = {
  classic: [
    { name: 'notAttend', title: 'attendance_not_attendance_yet_header', tone: 'waiting' },
    {
      name: 'inSchool',
      title: 'attendance_in_school_header',
      tone: 'present',
      order: byDeparture,
    },
    { name: 'absent', title: 'attendance_absence_header', tone: 'no-leave' },
  ],
  newer: [
    { name: 'leaveRequests', title: 'Đơn xin nghỉ', tone: 'danger', order: byRequest },
    { name: 'notAttend', title: 'not_attend', tone: 'waiting' },
    { name: 'inSchool', title: 'in_school', tone: 'present' },
    { name: 'absent', title: 'absent_2', tone: 'faint' },
  ],
  branch: [
    { name: 'notAttend', title: 'not_attend', tone: 'waiting' },
    { name: 'inSchool', title: 'in_school', tone: 'present' },
    { name: 'absent', title: 'absent', tone: 'no-leave' },
  ],
};

/** The groups of an area that have children, in their order. */
export function groupsOf(
  area: Area,
  children: readonly DayChild[],
  folded: readonly GroupName[],
): DayGroup[] {
  const names = looks[area].map(({ name }) => name);
  // Without a group of their own, leave requests stand with the unmarked children.
  const groupIn = ({ group }: DayChild) => (names.includes(group) ? group : tabOf(group));
  return looks[area].flatMap(({ name, title, tone, order }) => {
    const rows = children.filter((child) => groupIn(child) === name);
    if (rows.length === 0) return [];
    if (order) rows.sort((a, b) => order(a.before ?? a, b.before ?? b));
    return {
      name,
      title: t(title, { quantity: rows.length }),
      count: area === 'classic' ? undefined : rows.length,
      tone,
      rows,
      expanded: !folded.includes(name),
    };
  });
}
