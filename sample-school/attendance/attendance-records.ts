/*
 * Changes children's attendance and shapes it for the app's lists. changeStatus and recordAbsence
 * write days through writeAttendance; the other functions read them back through attendanceOn,
 * which derives a day that nobody has written. Two more things are shared: the recorders of
 * absences, kept per school, and the leave requests, whose Status changes when a child turns up
 * after all. The two detail functions join a day with the request that fits its state, while
 * countsOf and periodOf sum up many children or many days.
 */
import { eachDayOfInterval, formatISO, parseISO } from 'date-fns';
import { Role } from '../account/accounts';
import { SUB_CLASS } from '../data/classes';
import { type Day, dateOf, dayOf, timeText } from '../data/days';
import type { Child, Employee } from '../data/people';
import { LeaveStatus, leaveRequestOn } from '../leave/leave-requests';
import { perSchool, type School } from '../school';
import { refusal } from '../service/refusal';
import {
  Attendance,
  type AttendanceDay,
  attendanceOn,
  keyOf,
  writeAttendance,
} from './attendance-days';

const ARRIVAL = 1;
const DEPARTURE = 2;

export type Change =
  'StatusInClass' | 'StatusWentHome' | 'StatusNotCheckedIn' | 'CancelWentHome' | 'StatusAbsent';

/** Who has recorded an absence, and when. */
const recorders = perSchool(() => new Map<string, { employee: Employee; at: string }>());

/** Changes a child's day as it was asked, or refuses what can't follow on its present state. */
export function changeStatus(
  school: School,
  child: Child,
  day: Day,
  change: Change,
  photo: string | undefined,
) {
  const mayLieAhead = change === 'StatusAbsent';
  // Days are texts with year, month and day in that order, so comparing them as strings compares
  // the dates.
  if (day > school.today && !mayLieAhead) throw refusal(400, `${day} is still to come`);
  if (!school.isSchoolDay(day)) throw refusal(400, `There is no school on ${day}`);
  const old = attendanceOn(school, child, day);
  const { none, atSchool, wentHome } = Attendance;
  // Throws if the old state is not among those given, otherwise does nothing. It has to run before
  // a case writes or touches a request, so that a refused change leaves no trace.
  const isFrom = (...states: number[]) => {
    if (states.includes(old.AttendanceStatus)) return;
    throw refusal(400, `${change} can't follow on state ${old.AttendanceStatus}`);
  };
  // Today gets the real time, another day the usual one: '07:30' on 2025-03-04 becomes
  // 2025-03-04T07:30:00.
  const hour = (usual: string) =>
    day === school.today ? timeText(school.now()) : `${day}T${usual}:00`;
  const empty = {
    ArrivalTime: null,
    DepartureTime: null,
    ArrivalImage: null,
    DepartureImage: null,
  };

  switch (change) {
    // A child who has gone home stays so, and a photo is merely added; without a photo this is
    // refused, as wentHome is not in the list for isFrom. A child on leave or absent may still
    // arrive, and the reason for the absence is then cleared.
    case 'StatusInClass': {
      // Later it only brings a photo of the arrival.
      if (old.AttendanceStatus === wentHome && !photo) isFrom(none, atSchool);
      const AttendanceStatus = old.AttendanceStatus === wentHome ? wentHome : atSchool;
      // A time already there is kept, so a photo sent later doesn't move the arrival.
      const ArrivalTime = old.ArrivalTime ?? hour('07:30');
      const ArrivalImage = photo ?? old.ArrivalImage;
      rejectRequest(school, child, day);
      const arrived = { AttendanceStatus, ArrivalTime, ArrivalImage, AbsenceReason: null };
      writeAttendance(school, child, day, arrived);
      break;
    }
    case 'StatusWentHome': {
      // In the morning nobody may have marked the child.
      isFrom(none, atSchool, wentHome);
      rejectRequest(school, child, day);
      // Marking twice keeps the first time. The arrival isn't touched, so a child nobody marked in
      // the morning ends up with a departure and no arrival.
      const DepartureTime = old.DepartureTime ?? hour('16:45');
      const DepartureImage = photo ?? old.DepartureImage;
      const gone = { AttendanceStatus: wentHome, DepartureTime, DepartureImage };
      writeAttendance(school, child, day, gone);
      break;
    }
    case 'CancelWentHome':
      isFrom(wentHome);
      writeAttendance(school, child, day, {
        AttendanceStatus: atSchool,
        DepartureTime: null,
        DepartureImage: null,
      });
      break;
    case 'StatusNotCheckedIn':
      isFrom(atSchool);
      // Takes back the whole arrival, times and photos included, so that marking the child again
      // starts afresh.
      writeAttendance(school, child, day, { AttendanceStatus: none, ...empty });
      break;
    // Checks the state and writes nothing; recordAbsence does the writing. One kind of absence may
    // replace the other, but a child at school or gone home is refused.
    case 'StatusAbsent':
      isFrom(none, Attendance.onLeave, Attendance.absent);
  }
}

/** Whoever is at school doesn't need the leave that the parents have asked for. */
function rejectRequest(school: School, child: Child, day: Day) {
  // Changes the request in place. Once rejected it fits no state in requestOf, so the child's
  // details no longer show it.
  const request = leaveRequestOn(school, child, day);
  if (request) request.Status = LeaveStatus.rejected;
}

/** An absence may lie ahead; a day without school in between is left out. */
export function recordAbsence(
  school: School,
  child: Child,
  day: Day,
  { status, reason, by }: { status: number; reason: string; by: Employee },
) {
  if (!school.isSchoolDay(day)) return;
  // Uses the same key as the attendance, class included, so an absence in a sub class has its own
  // recorder. A later record for the same day replaces this one.
  recorders(school).set(keyOf(child, day), { employee: by, at: timeText(school.now()) });
  // Times and photos of an earlier arrival are cleared, as they would contradict the absence.
  writeAttendance(school, child, day, {
    AttendanceStatus: status,
    AbsenceReason: reason,
    ArrivalTime: null,
    DepartureTime: null,
    ArrivalImage: null,
    DepartureImage: null,
  });
}

/** A child's day as most lists have it. */
export function detailOf(school: School, child: Child, day: Day) {
  const attendance = attendanceOn(school, child, day);
  // Without a fitting request its fields are null, apart from StartDate and EndDate, which get a
  // fixed text. While a request waits, the day has no reason of its own and shows that of the
  // request.
  const request = requestOf(school, child, day, attendance);
  return {
    StudentId: child.StudentId,
    FullName: child.FullName,
    NickName: child.NickName,
    AvatarUrl: child.StudentAvatar,
    AttendanceStatus: attendance.AttendanceStatus,
    ArrivalImage: attendance.ArrivalImage,
    ArrivalTime: attendance.ArrivalTime,
    DepartureImage: attendance.DepartureImage,
    DepartureTime: attendance.DepartureTime,
    StudentLeaveRequestId: request?.StudentLeaveRequestId ?? null,
    SendDate: request?.Created ?? null,
    RelationshipName: request?.RelationshipName ?? null,
    AbsenceReason: attendance.AbsenceReason ?? request?.Reason ?? null,
    LeaveRequestStatus: request?.Status ?? null,
    ...approvalOf(school, child, day, attendance),
    ClassroomId: child.ClassroomId,
    ClassName: child.ClassName,
    AttendanceImages: imagesOf(attendance),
    StudentLeaveRequest: null,
    NumMessage: 0,
    AttendanceDate: `${day}T00:00:00`,
    StartDate: request?.StartDate ?? '0001-01-01T00:00:00',
    EndDate: request?.EndDate ?? '0001-01-01T00:00:00',
    ExtraClassrooms: subClassesOf(school, child),
  };
}

/** The same day as the older list of a class has it. */
export function olderDetailOf(school: School, child: Child, day: Day) {
  const attendance = attendanceOn(school, child, day);
  const request = requestOf(school, child, day, attendance);
  // Reads the time in the server's zone and adds the offset: at UTC+7, 2025-03-04T07:30:00 becomes
  // 2025-03-04T07:30:00+07:00. A null stays null.
  const withZone = (time: string | null) => time && formatISO(parseISO(time));
  return {
    StudentAttendanceId: attendance.StudentAttendanceId,
    StudentLeaveRequestId: request?.StudentLeaveRequestId ?? null,
    StudentId: child.StudentId,
    FullName: child.FullName,
    NickName: child.NickName,
    AttendanceStatus: attendance.AttendanceStatus,
    ArrivalTime: withZone(attendance.ArrivalTime),
    DepartureTime: withZone(attendance.DepartureTime),
    StudentLeaveRequest: request
      ? {
          StudentLeaveRequestId: request.StudentLeaveRequestId,
          FullName: child.FullName,
          Status: request.Status,
          StartDate: request.StartDate,
          EndDate: request.EndDate,
          Reason: request.Reason,
          StudentId: child.StudentId,
          Created: request.Created,
          RelationshipName: request.RelationshipName,
        }
      : null,
    AbsenceReason: attendance.AbsenceReason,
    AvatarUrl: child.StudentAvatar,
    AttendanceImages: imagesOf(attendance),
    ClassroomId: child.ClassroomId,
    ClassName: child.ClassName,
  };
}

/** The request that belongs to the child's state: one that waits, or the one for this absence. */
function requestOf(school: School, child: Child, day: Day, { AttendanceStatus }: AttendanceDay) {
  const request = leaveRequestOn(school, child, day);
  const { waiting, accepted, noPermission } = LeaveStatus;
  // The states atSchool and wentHome have no entry, so a child who has come shows no request. On
  // leave, an accepted request is returned, but one still waiting is not.
  const fitting: Record<number, number[]> = {
    [Attendance.none]: [waiting],
    [Attendance.onLeave]: [accepted],
    [Attendance.absent]: [noPermission],
  };
  return request && fitting[AttendanceStatus]?.includes(request.Status) ? request : undefined;
}

function approvalOf(school: School, child: Child, day: Day, { AttendanceStatus }: AttendanceDay) {
  const isAway = AttendanceStatus === Attendance.onLeave || AttendanceStatus === Attendance.absent;
  // An absence that was derived and not recorded has no entry; the class's teacher and 07:45 then
  // fill in. An entry stays after the child has come, which is why the fields below depend on
  // isAway.
  const recorder = recorders(school).get(keyOf(child, day));
  const employee = recorder?.employee ?? teacherOf(school, child);
  return {
    ApproveBy: isAway ? employee.FullName : null,
    ApproveGender: isAway ? employee.Gender : null,
    ApproveDate: isAway ? (recorder?.at ?? `${day}T07:45:00`) : null,
    ApproveAvatar: isAway ? employee.EmployeeAvatar : null,
  };
}

function teacherOf(school: School, { StudentId }: Child): Employee {
  // Looks the child up again by id, because the one passed in may carry a sub class, while the
  // teacher wanted is that of the class school.child gives.
  const { ClassroomId } = school.child(StudentId);
  const teaches = ({ Role: role, ClassroomTeachingAssignment: classes }: Employee) =>
    role.DictionaryKey === Role.teacher && classes.some((one) => one.ClassroomId === ClassroomId);
  // The cast relies on the staff including a teacher for that class.
  return school.staff.find(teaches) as Employee;
}

function subClassesOf(school: School, child: Child) {
  // Children are compared by StudentId, since the same child can appear with another ClassroomId
  // in each class.
  return school.classrooms.filter(
    ({ ClassType, ClassroomId }) =>
      ClassType === SUB_CLASS &&
      school.childrenOf(ClassroomId).some(({ StudentId }) => StudentId === child.StudentId),
  );
}

/**
 * The arrival comes before the departure, and a missing photo leaves no entry: with an arrival
 * alone the list holds one image of type 1.
 */
function imagesOf({ ArrivalImage, DepartureImage }: AttendanceDay) {
  const image = (AttendanceImageType: number, AttendanceImageUrl: string | null) =>
    AttendanceImageUrl ? [{ AttendanceImageType, AttendanceImageUrl }] : [];
  return [...image(ARRIVAL, ArrivalImage), ...image(DEPARTURE, DepartureImage)];
}

/** How many children are in each state. */
export function countsOf(school: School, children: readonly Child[], day: Day) {
  // The keys have to be names in Attendance, as the loop looks each one up there: a status of 2
  // matches wentHome and raises that count. A state not listed here would go uncounted.
  const counts = { none: 0, atSchool: 0, wentHome: 0, onLeave: 0, absent: 0 };
  for (const child of children) {
    const { AttendanceStatus } = attendanceOn(school, child, day);
    for (const name of Object.keys(counts) as (keyof typeof counts)[]) {
      if (Attendance[name] === AttendanceStatus) counts[name]++;
    }
  }
  return counts;
}

/** A week or a month. Today's children may still be on their way; absences may lie ahead. */
export function periodOf(school: School, child: Child, first: Date, last: Date) {
  // Both ends belong to the period, and days without school are dropped before anything is
  // counted.
  const records = eachDayOfInterval({ start: first, end: last })
    .map(dayOf)
    .filter((day) => school.isSchoolDay(day))
    .map((day) => attendanceOn(school, child, day));
  // Takes several states because a child who has gone home was in class too: three days at school
  // and two gone home make a NumInClass of 5.
  const count = (...states: number[]) =>
    records.filter(({ AttendanceStatus }) => states.includes(AttendanceStatus)).length;
  // An unmarked day counts as missing once it is over. The first ten characters of AttendanceDate
  // are the day, and the strict comparison leaves out today and what lies ahead.
  const missing = records.filter(
    ({ AttendanceStatus, AttendanceDate }) =>
      AttendanceStatus === Attendance.none && AttendanceDate.slice(0, 10) < school.today,
  );
  return {
    ClassroomId: child.ClassroomId,
    ClassName: child.ClassName,
    StudentId: child.StudentId,
    AvatarUrl: child.StudentAvatar,
    FullName: child.FullName,
    NickName: child.NickName,
    Gender: child.Gender,
    NumNotCheckIn: missing.length,
    NumAbsent: count(Attendance.onLeave),
    NumInClass: count(Attendance.atSchool, Attendance.wentHome),
    NumAbsentNoPermission: count(Attendance.absent),
    StudentAttendanceDetails: records
      .filter(({ AttendanceStatus }) => AttendanceStatus !== Attendance.none)
      .map((record) => ({ ...record, StudentLeaveRequest: null })),
    NotCheckInDates: missing.map(({ AttendanceDate }) => AttendanceDate),
  };
}

/** The first and the last day of the month in which a day lies. */
export function monthOf(day: Day): [Date, Date] {
  const date = dateOf(day);
  // Day 0 of the next month is the last day of this one: for February 2025 that is the 28th. In
  // December the month becomes 12, which Date carries into the next year, so day 0 is 31 December.
  return [
    new Date(date.getFullYear(), date.getMonth(), 1),
    new Date(date.getFullYear(), date.getMonth() + 1, 0),
  ];
}
