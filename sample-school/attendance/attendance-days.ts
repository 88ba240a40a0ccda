import { between, draw, guid, pick } from '../data/chance';
import type { Day } from '../data/days';
import type { Child } from '../data/people';
import { perSchool, type School } from '../school';

export const Attendance = { none: 0, atSchool: 1, wentHome: 2, onLeave: 3, absent: 4 } as const;

export type AttendanceDay = ReturnType<typeof derive>;

const written = perSchool(() => new Map<string, AttendanceDay>());

/**
 * A child's attendance on any day: what was written, else what is derived from child and day. Each
 * class keeps its own, so a child as a sub class knows it has another than in its main class.
 */
export function attendanceOn(school: School, child: Child, day: Day): AttendanceDay {
  return written(school).get(keyOf(child, day)) ?? derive(school, child, day);
}

export function writeAttendance(
  school: School,
  child: Child,
  day: Day,
  change: Partial<AttendanceDay>,
): AttendanceDay {
  const changed = { ...attendanceOn(school, child, day), ...change };
  written(school).set(keyOf(child, day), changed);
  return changed;
}

/** Tells a child's day in one class from that in another. */
export function keyOf({ StudentId, ClassroomId }: Child, day: Day): string {
  return `${StudentId} ${ClassroomId} ${day}`;
}

function derive(school: School, { StudentId, ClassroomId }: Child, day: Day) {
  const status = school.isSchoolDay(day) ? statusOn(StudentId, day, school.today) : Attendance.none;
  const isAway = status === Attendance.onLeave || status === Attendance.absent;
  const hasCome = status === Attendance.atSchool || status === Attendance.wentHome;
  const time = (hour: string, from: number) =>
    `${day}T${hour}:${between(from, from + 29, StudentId, day, hour)}:00`;
  return {
    StudentAttendanceId: guid('attendance', StudentId, ClassroomId, day),
    StudentId,
    ClassroomId,
    AttendanceDate: `${day}T00:00:00`,
    AttendanceStatus: status as number,
    ArrivalTime: hasCome ? time('07', 15) : null,
    DepartureTime: status === Attendance.wentHome ? time('16', 30) : null,
    AbsenceReason: isAway ? pick(REASONS, StudentId, day) : null,
    ArrivalImage: null as string | null,
    DepartureImage: null as string | null,
  };
}

const REASONS = ['Bé bị sốt', 'Gia đình có việc', 'Bé đi khám bệnh', 'Bé về quê'];

/** Past days are complete but for a few; today half of the children are still to be marked. */
function statusOn(childId: string, day: Day, today: Day) {
  if (day > today) return Attendance.none;
  const chance = draw('attendance', childId, day);
  if (chance < 0.06) return Attendance.onLeave;
  if (chance < 0.09) return Attendance.absent;
  if (day === today) return chance < 0.5 ? Attendance.atSchool : Attendance.none;
  return chance < 0.11 ? Attendance.none : Attendance.wentHome;
}
