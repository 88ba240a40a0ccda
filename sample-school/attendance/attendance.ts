/*
 * Registers the HTTP routes through which staff read and change the daily marks of children. A
 * handler takes the school from the request context, checks what was sent against a strict schema,
 * finds the children through the helpers at the end and leaves the work on marks to the functions
 * of `attendance-records`. Marks change in two ways: `changeStatus` moves a child through the
 * order of a day, and `recordAbsence` stores an absence with its reason and the employee.
 * Approving a leave request also updates that request. The reading routes differ mainly in how
 * they choose children and name the figures.
 */
import { eachDayOfInterval } from 'date-fns';
import {
  array,
  integer,
  literal,
  minLength,
  null_,
  nullable,
  number,
  object,
  optional,
  picklist,
  pipe,
  regex,
  strictObject,
  string,
  union,
} from 'valibot';
import { pictureOfClass, SUB_CLASS } from '../data/classes';
import { type Day, dateOf, dayOf, readDay, timeText } from '../data/days';
import { called } from '../data/names';
import type { Child } from '../data/people';
import { LeaveStatus, leaveRequestsOf } from '../leave/leave-requests';
import { type School, WHOLE_SCHOOL } from '../school';
import {
  bodyOf,
  count,
  dateAs,
  day,
  endpoints,
  moment,
  pageOf,
  queryOf,
} from '../service/endpoints';
import { refusal } from '../service/refusal';
import { Attendance, attendanceOn } from './attendance-days';
import {
  type Change,
  changeStatus,
  countsOf,
  detailOf,
  monthOf,
  olderDetailOf,
  periodOf,
  recordAbsence,
} from './attendance-records';

/** The attendance of children: lists, marks, absences, months and the figures of the homes. */
export const attendance = endpoints();

const PATH = '/apis/g1/kids/student-attendance/mobile/StudentAttendances';

const monthDay = dateAs(/^\d\d-\d\d-\d{4}$/);
const whole = pipe(number(), integer());
/**
 * Built from the values of `Attendance`, so a status added there is accepted by the list filter as
 * well.
 */
const state = picklist(Object.values(Attendance));

/**
 * The nullable fields may be null but must be sent, and an unknown field is refused. An image is
 * checked more loosely: it needs a `FileId` and may carry more.
 */
const Status = strictObject({
  classroomId: string(),
  StudentId: string(),
  AttendanceDate: moment,
  AbsenceReason: nullable(string()),
  AttendanceImages: nullable(array(object({ FileId: string() }))),
  ClassName: nullable(string()),
  FullName: nullable(string()),
});

const changes: Change[] = [
  'StatusInClass',
  'StatusWentHome',
  'StatusNotCheckedIn',
  'CancelWentHome',
  'StatusAbsent',
];
// Each name is both the last part of the address and the change handed to `changeStatus`, so a
// name added to the list also opens a route.
for (const change of changes) {
  attendance.put(`${PATH}/${change}`, async (c) => {
    const { school, employee } = c.var;
    const sent = await bodyOf(c, Status);
    const child = childIn(school, sent.classroomId, sent.StudentId);
    const photo = sent.AttendanceImages?.[0];
    // The address is looked up before the mark changes, so a photo that was not uploaded is
    // refused with nothing altered. Only the first image counts; without one the address stays
    // undefined.
    const address = photo && c.env.sample.uploads.addressOf(photo.FileId);
    // This has to come before `recordAbsence`: it throws when the day's order forbids the change,
    // for example an absence for a child already in class, and then no absence is stored.
    changeStatus(school, child, sent.AttendanceDate, change, address);
    if (change === 'StatusAbsent') {
      // An absence marked this way is stored as leave; absence without permission comes in through
      // the Batch or the approval route.
      const absence = { status: Attendance.onLeave, reason: sent.AbsenceReason ?? '' };
      recordAbsence(school, child, sent.AttendanceDate, { ...absence, by: employee });
    }
    return c.json(detailOf(school, child, sent.AttendanceDate));
  });
}

const StatusOfSeveral = strictObject({
  StudentAttendances: pipe(array(Status), minLength(1)),
  AttendanceImages: optional(array(object({ FileId: string() }))),
});
for (const change of ['StatusInClass', 'StatusWentHome'] as const) {
  attendance.put(`${PATH}/${change}/Batch`, async (c) => {
    const { school } = c.var;
    const { StudentAttendances, AttendanceImages = [] } = await bodyOf(c, StatusOfSeveral);
    const [photo] = AttendanceImages;
    // One photo serves the whole batch and is taken from the outer list; images inside the single
    // entries are not read.
    const address = photo && c.env.sample.uploads.addressOf(photo.FileId);
    return c.json(
      StudentAttendances.map(({ classroomId, StudentId, AttendanceDate }) => {
        // Entries are handled in the order sent, so a child listed twice meets, the second time,
        // the state that the first entry left.
        const child = childIn(school, classroomId, StudentId);
        changeStatus(school, child, AttendanceDate, change, address);
        return detailOf(school, child, AttendanceDate);
      }),
    );
  });
}

/**
 * The two statuses an absence can have, with and without permission; a body with another status
 * fails validation.
 */
const absence = picklist([Attendance.onLeave, Attendance.absent]);

const Absences = pipe(
  array(
    strictObject({
      model: strictObject({
        classroomId: string(),
        studentId: string(),
        attendanceDate: day,
        attendanceStatus: absence,
        absenceReason: string(),
      }),
    }),
  ),
  minLength(1),
);
attendance.post(`${PATH}/Batch`, async (c) => {
  const { school, employee } = c.var;
  // Goes straight to `recordAbsence`, without the `changeStatus` step that StatusAbsent takes
  // first.
  for (const { model } of await bodyOf(c, Absences)) {
    const child = childIn(school, model.classroomId, model.studentId);
    const { attendanceStatus: status, absenceReason: reason } = model;
    recordAbsence(school, child, model.attendanceDate, { status, reason, by: employee });
  }
  return c.json(true);
});

/**
 * Fields common to both forms of approval. They are spread into two strict schemas, so a body that
 * mixes `ModifiedDate` with `FromDate` fits neither.
 */
const approval = {
  StudentLeaveRequestId: string(),
  ClassroomId: string(),
  Reason: string(),
  AttendanceDate: day,
};
/** For this one day, or for all days of the leave. */
const Approval = union([
  strictObject({ ...approval, ModifiedDate: null_() }),
  strictObject({ ...approval, FromDate: moment, ToDate: moment, StatusAttendance: absence }),
]);
attendance.put('/apis/g1/kids/teacher-mobile/StudentLeaveRequests/Approve/v2', async (c) => {
  const { school, employee } = c.var;
  const sent = await bodyOf(c, Approval);
  const id = sent.StudentLeaveRequestId;
  const request = leaveRequestsOf(school).find((one) => one.StudentLeaveRequestId === id);
  if (!request) throw refusal(404, `No leave request "${id}"`);
  const child = childIn(school, sent.ClassroomId, request.StudentId);
  // `FromDate` tells the two forms apart. The short one becomes a range of a single day with the
  // status for leave, so the code below needs no second path.
  const range =
    'FromDate' in sent
      ? { from: sent.FromDate, to: sent.ToDate, status: sent.StatusAttendance }
      : { from: sent.AttendanceDate, to: sent.AttendanceDate, status: Attendance.onLeave };
  // Days are texts with the year first, so comparing them as text gives their order in time:
  // "2025-10-09" is less than "2025-10-10".
  if (range.to < range.from) throw refusal(400, 'ToDate lies before FromDate');

  const { status } = range;
  // Both ends are included: 15 to 17 October records three absences. Each calendar day is passed
  // on, Sundays too.
  for (const date of eachDayOfInterval({ start: dateOf(range.from), end: dateOf(range.to) })) {
    recordAbsence(school, child, dayOf(date), { status, reason: sent.Reason, by: employee });
  }
  // The request is changed only after the loop, so an error while recording leaves its status and
  // dates as they were. Its dates become those approved, which can differ from those asked for.
  request.StartDate = `${range.from}T00:00:00`;
  request.EndDate = `${range.to}T00:00:00`;
  request.Status = status === Attendance.absent ? LeaveStatus.noPermission : LeaveStatus.accepted;
  request.EmployeeId = employee.EmployeeId;
  request.ApproveDate = timeText(school.now());
  // The answer describes `AttendanceDate`, which the long form sends besides its range; nothing
  // here requires it to lie inside.
  return c.json(detailOf(school, child, sent.AttendanceDate));
});

const Notification = strictObject({ ClassroomId: optional(string()), AttendanceDate: day });
attendance.post(`${PATH}/Notification`, async (c) => {
  const { ClassroomId } = await bodyOf(c, Notification);
  if (ClassroomId !== undefined) c.var.school.classroom(ClassroomId);
  return c.json(true);
});

/**
 * Month and year travel as text, the month without a leading zero: "3" passes, "03" does not.
 */
const Reminder = strictObject({
  classroomId: string(),
  studentId: string(),
  numNotCheckIn: whole,
  month: pipe(string(), regex(/^([1-9]|1[0-2])$/)),
  year: pipe(string(), regex(/^\d{4}$/)),
});
attendance.post(`${PATH}/Notification-Teacher`, async (c) => {
  const { classroomId, studentId } = await bodyOf(c, Reminder);
  // Called only for its refusals: 404 for an unknown child, 400 for one who is not in the class.
  childIn(c.var.school, classroomId, studentId);
  return c.json('Đã gửi thông báo');
});

const OlderList = strictObject({
  classroomId: string(),
  AttendanceDate: dateAs(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\.\d{3}$/),
});
attendance.get(PATH, (c) => {
  const { school } = c.var;
  const { classroomId, AttendanceDate } = queryOf(c, OlderList);
  const children = childrenOf(school, classroomId);
  return c.json(children.map((child) => olderDetailOf(school, child, AttendanceDate)));
});

const ByState = strictObject({
  classroomId: optional(string()),
  status: array(state),
  filterDate: moment,
  skip: whole,
  take: whole,
  fullName: optional(string()),
});
attendance.post(`${PATH}/Detail`, async (c) => {
  const { school } = c.var;
  // What is left in `page` after the named fields is `skip` and `take`, just what `pageOf` needs.
  const { classroomId, status, filterDate, fullName, ...page } = await bodyOf(c, ByState);
  // Name and status are filtered before the page is cut, so `skip` counts matching children only.
  // Details are then built for that page alone.
  const found = called(childrenOf(school, classroomId), fullName).filter((child) =>
    isIn(school, child, filterDate, status),
  );
  return c.json(pageOf(found, page).map((child) => detailOf(school, child, filterDate)));
});

const ByIds = strictObject({ filterDate: optional(string()), studentIds: array(string()) });
attendance.post(`${PATH}/Student/ByListId`, async (c) => {
  const { school } = c.var;
  const { filterDate, studentIds } = await bodyOf(c, ByIds);
  const date = filterDate === undefined ? school.today : readDay(filterDate);
  // The answer keeps the order of the ids sent and repeats a child whose id comes twice. One
  // unknown id refuses the whole request.
  return c.json(studentIds.map((id) => detailOf(school, school.child(id), date)));
});

const Period = strictObject({
  classroomId: string(),
  attendanceStatus: literal(0),
  startDate: moment,
  endDate: moment,
  skip: whole,
  take: whole,
  keySearch: nullable(string()),
});
attendance.post(`${PATH}/ListByFilter`, async (c) => {
  const { school } = c.var;
  const sent = await bodyOf(c, Period);
  if (sent.endDate < sent.startDate) throw refusal(400, 'endDate lies before startDate');
  // The search text must be sent but may be null; `called` gets undefined instead, as it does
  // where a name is left out.
  const children = called(childrenOf(school, sent.classroomId), sent.keySearch ?? undefined);
  const [start, end] = [dateOf(sent.startDate), dateOf(sent.endDate)];
  return c.json(pageOf(children, sent).map((child) => periodOf(school, child, start, end)));
});

const ClassMonth = strictObject({
  classroomId: string(),
  filterDate: monthDay,
  /** Those with days that nobody has marked, or all. */
  attendanceStatus: picklist(['0', '-1']),
});
attendance.get(`${PATH}/ByMonth`, (c) => {
  const { school } = c.var;
  const { classroomId, filterDate, attendanceStatus } = queryOf(c, ClassMonth);
  // `monthOf` gives the first and last argument of the period, so any day of a month selects the
  // whole of it. The months are worked out before filtering, because only they tell how many days
  // are unmarked.
  const months = childrenOf(school, classroomId).map((child) =>
    periodOf(school, child, ...monthOf(filterDate)),
  );
  return c.json(months.filter((row) => attendanceStatus === '-1' || row.NumNotCheckIn > 0));
});

const ChildMonth = strictObject({
  studentId: string(),
  filterDate: monthDay,
  classroomId: string(),
});
attendance.get(`${PATH}/ByMonth-DetailV2`, (c) => {
  const { school } = c.var;
  const { studentId, filterDate, classroomId } = queryOf(c, ChildMonth);
  return c.json(periodOf(school, knownTo(school, classroomId, studentId), ...monthOf(filterDate)));
});

/** The last three digits are the minute again. */
const minuteTwice = dateAs(/^\d{4}-\d\d-\d\dT\d\d:(\d\d):\d\d\.0\1$/);
/**
 * Kept as bare entries, not as a schema, so the second route can add `classroomId` and still be
 * strict. A time of 08:05:00.005 fits `minuteTwice`; 08:05:00.000 does not.
 */
const profileMonth = { dateOfMonth: minuteTwice };
attendance.get(`${PATH}/Student/:id/ByMonth`, (c) => {
  const { dateOfMonth } = queryOf(c, strictObject(profileMonth));
  const { school } = c.var;
  return c.json(profileMonthOf(school, school.child(c.req.param('id')), dateOfMonth));
});
attendance.get(`${PATH}/Student/:id/ByMonthv2`, (c) => {
  const { school } = c.var;
  const sent = queryOf(c, strictObject({ ...profileMonth, classroomId: string() }));
  // Unlike the marking routes, this one does not refuse a child from another class.
  const child = knownTo(school, sent.classroomId, c.req.param('id'));
  return c.json(profileMonthOf(school, child, sent.dateOfMonth));
});

/**
 * Turns a period into the shape of the profile page. Days that nobody has marked do not enter
 * `TotalDay`: 12 days in class, 2 on leave and 1 without permission make 15, however long the
 * month is.
 */
function profileMonthOf(school: School, child: Child, date: Day) {
  const month = periodOf(school, child, ...monthOf(date));
  const { NumInClass, NumAbsent, NumAbsentNoPermission } = month;
  return {
    SummaryByMonth: {
      TotalDay: NumInClass + NumAbsent + NumAbsentNoPermission,
      TotalDayInSchool: NumInClass,
      TotalDayAbsence: NumAbsent,
      TotalDayAbsenceNoPermission: NumAbsentNoPermission,
    },
    AttendanceDetails: month.StudentAttendanceDetails.map(
      ({ StudentAttendanceId, AttendanceDate, AttendanceStatus }) => ({
        StudentAttendanceId,
        AttendanceDate: AttendanceDate.slice(0, 10),
        // Here a day that is over was spent at school; only today somebody has "gone home".
        AttendanceStatus:
          AttendanceStatus === Attendance.wentHome && !AttendanceDate.startsWith(school.today)
            ? Attendance.atSchool
            : AttendanceStatus,
      }),
    ),
  };
}

const Dashboard = strictObject({ filterDate: moment, classroomId: optional(string()) });
attendance.get(`${PATH}/Dashboard/v2`, (c) => {
  const { school } = c.var;
  const { filterDate, classroomId } = queryOf(c, Dashboard);
  const children = childrenOf(school, classroomId);
  const counts = countsOf(school, children, filterDate);
  // Up to five pictures of children in one of the given states, in the order of the class list.
  const avatars = (...states: number[]) =>
    children
      .filter((child) => isIn(school, child, filterDate, states))
      .slice(0, 5)
      .map(({ StudentAvatar }) => StudentAvatar);
  // Gone home implies having been there, so those children count twice: with 20 at school and 5
  // gone home, `TotalInSchool` is 25 and `TotalWentHome` 5.
  return c.json({
    ImageAttends: avatars(Attendance.atSchool, Attendance.wentHome),
    ImageWentHomes: avatars(Attendance.wentHome),
    TotalWentHome: counts.wentHome,
    TotalStudent: children.length,
    NotCheckedIn: counts.none,
    TotalInSchool: counts.atSchool + counts.wentHome,
    LeaveRequest: counts.onLeave,
    LeaveRequestNoPermission: counts.absent,
  });
});

const ByClass = strictObject({
  filterDate: optional(moment),
  classType: optional(count),
});
attendance.get(`${PATH}/Dashboard-detailV2`, (c) => {
  const { school } = c.var;
  const { filterDate = school.today, classType } = queryOf(c, ByClass);
  // Without a `classType` each class is compared with its own type, so all pass.
  const classes = school.classrooms.filter((one) => one.ClassType === (classType ?? one.ClassType));
  return c.json(
    classes.map((classroom) => {
      const { ClassroomId, ClassName } = classroom;
      const children = childrenOf(school, ClassroomId);
      const counts = countsOf(school, children, filterDate);
      return {
        ClassroomId,
        ClassName,
        CoverImage: null,
        CoverClassroomImage: null,
        AvatarUrl: pictureOfClass(classroom),
        Total: children.length,
        NotCheckedIn: counts.none,
        InClass: counts.atSchool + counts.wentHome,
        AbsenceSchool: counts.onLeave,
        AbsenceSchoolNoPermission: counts.absent,
      };
    }),
  );
});

attendance.get(`${PATH}/Classroom/:id/OverviewToday`, (c) => {
  const { school } = c.var;
  const children = childrenOf(school, c.req.param('id'));
  const counts = countsOf(school, children, school.today);
  // `AbsenceSchool` here adds both kinds of absence, whereas the figures by class above keep them
  // apart under the same name.
  return c.json({
    TotalStudent: children.length,
    NotCheckedIn: counts.none,
    InSchool: counts.atSchool + counts.wentHome,
    AbsenceSchool: counts.onLeave + counts.absent,
  });
});

/**
 * Asks for the mark of that one day; an empty list of states matches nobody.
 */
function isIn(school: School, child: Child, date: Day, states: readonly number[]): boolean {
  return states.includes(attendanceOn(school, child, date).AttendanceStatus);
}

/** The children as the class knows them: those of a sub class under that class. */
function childrenOf(school: School, classroomId = WHOLE_SCHOOL.ClassroomId): readonly Child[] {
  const children = school.childrenOf(classroomId);
  const { ClassroomId, ClassName, ClassType } = school.classroom(classroomId);
  if (ClassType !== SUB_CLASS) return children;
  // These are copies, so the class shown changes without touching the school's own records.
  // Compare children by `StudentId`, as `find` does, not by identity.
  return children.map((child) => ({ ...child, ClassroomId, ClassName }));
}

function find(children: readonly Child[], id: string): Child | undefined {
  return children.find(({ StudentId }) => StudentId === id);
}

/** A child as this class knows it; that of another class as its own does. */
function knownTo(school: School, classroomId: string, studentId: string): Child {
  return find(childrenOf(school, classroomId), studentId) ?? school.child(studentId);
}

/** A child is marked in a class of its own, never in the one that stands for the whole school. */
function childIn(school: School, classroomId: string, studentId: string): Child {
  // Looked up first so that an unknown child gives 404 before the class is judged, and so that the
  // refusal can name the child.
  const { FullName } = school.child(studentId);
  // The list of the whole school would contain the child, so its id has to be ruled out before
  // searching.
  const isClass = classroomId !== WHOLE_SCHOOL.ClassroomId;
  const child = isClass && find(childrenOf(school, classroomId), studentId);
  if (child) return child;
  throw refusal(400, `${FullName} is not in class "${classroomId}"`);
}
