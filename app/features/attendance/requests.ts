/*
 * Puts the attendance questions and changes of the app to the service, and turns most of the
 * replies into rows. Reading functions format the date as their endpoint wants it, name the record
 * class that the reply is read as, and pass the result through `attendanceRow` or `periodRow`; a
 * few hand the records on as they are. Writing functions build their bodies from a child's
 * summary, with `statusRequest` shared by the single and the batch change. The date forms differ
 * from endpoint to endpoint, so one can't be swapped for another. No state is kept here between
 * calls.
 */
import type { App } from '#app.ts';
import {
  DAY,
  MIDNIGHT,
  MONTH_FIRST,
  SPACED_TIME,
  TIME,
  TIME_WITH_MINUTE_TWICE,
} from '#service/date-forms.ts';
import { tellIfGone } from '#service/error.ts';
import { at } from '#service/groups.ts';
import { list, pageOf } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import type { AttendancePhoto } from '#service/uploads.ts';
import { isMainClass } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate, isSameDate } from '#text/dates.ts';
import { searchedName } from '#text/names.ts';
import { t } from '#text/translate.ts';
import {
  AttendanceDashboard,
  AttendanceStatus,
  ClassAttendanceStats,
  ClassroomOverviewToday,
  StudentAttendanceDetail,
  StudentMonthAttendance,
  StudentPeriodAttendance,
} from './records';
import {
  attendanceRow,
  type DayRecord,
  type PeriodAttendanceRow,
  periodRow,
  type StudentAttendanceRow,
} from './rows';

const PATH = 'student-attendance/mobile/StudentAttendances';

export interface ClassDayQuery {
  classroomId: string;
  date: Date;
}

/**
 * With the defaults of `fetchStudents`, a skip of 0 and a take of -1, the whole list comes in one
 * reply.
 */
interface StudentQuery extends ClassDayQuery {
  statuses: readonly AttendanceStatus[];
  /** Part of a name or nickname. */
  fullName?: string | undefined;
  skip?: number;
  /** -1 for all of them. */
  take?: number;
}

/** The children of a class, or of the whole school, who are in one of these states. */
export async function fetchStudents(
  service: Service,
  { classroomId, date, statuses, fullName, skip = 0, take = -1 }: StudentQuery,
  signal?: AbortSignal,
): Promise<StudentAttendanceRow[]> {
  // An absent or empty name is passed on as it is; only a name with text goes through
  // `searchedName`.
  const body = {
    classroomId,
    status: statuses,
    filterDate: formatDate(date, TIME),
    skip,
    take,
    fullName: fullName && searchedName(fullName),
  };
  const reply = pageOf(StudentAttendanceDetail);
  const details = await service.ask('business', `${PATH}/Detail`, { body, reply, signal });
  // Rows without a child's id are dropped only when the whole list was asked for. A page keeps
  // them, so that its length is still the number of records the service sent: 20 records with one
  // lacking an id give 20 rows here, but 19 by way of `rowsOf`.
  return take < 0 ? rowsOf(details) : details.map((detail) => attendanceRow(detail));
}

/** The whole class at once, from the older day list. */
export async function fetchClassDay(
  service: Service,
  { classroomId, date }: ClassDayQuery,
  signal?: AbortSignal,
): Promise<StudentAttendanceRow[]> {
  // This endpoint has its own spelling of the parameter and its own form of the date, unlike
  // `filterDate` in the other requests.
  const AttendanceDate = formatDate(date, SPACED_TIME);
  const query = { classroomId, AttendanceDate };
  const reply = list(StudentAttendanceDetail);
  return rowsOf(await service.get('business', PATH, { query, reply, signal }));
}

/**
 * The day of some children, each in the class that its row names. Asked by child, the service tells
 * of the main class; an extra class has its own state of the same child in its list.
 */
export async function fetchStudentDays(
  { service, session }: App,
  children: readonly StudentSummary[],
  date: Date,
): Promise<StudentAttendanceRow[]> {
  // Sub classes have to be in this list, or a child's extra class would not be found below and
  // would pass for a main class.
  const classes = session.schoolClasses({ subClasses: true });
  const isInExtraClass = ({ classroomId }: StudentSummary) =>
    classes.some((one) => one.ClassroomId === classroomId && !isMainClass(one));
  // One child of an extra class is enough to skip the request by child for all of them: everybody
  // is then missing and comes from the class lists instead. Otherwise only those whom the answer
  // leaves out, or shows in another class, are looked up there.
  const asked = children.some(isInExtraClass)
    ? []
    : await fetchMainClassDays(service, children, date);
  const isMissing = ({ studentId }: StudentSummary) =>
    !asked.some((day) => day.studentId === studentId);
  // The set asks for each class once. If two missing children are in class A and one is in class
  // B, two lists are fetched. When nobody is missing the set is empty and no further request is
  // sent.
  const classIds = new Set(children.filter(isMissing).map(({ classroomId = '' }) => classroomId));
  // All the states are named, so that a child is found in its class whatever has been recorded of
  // it.
  const statuses = Object.values(AttendanceStatus);
  const lists = await Promise.all(
    [...classIds].map((classroomId) => fetchStudents(service, { classroomId, date, statuses })),
  );
  // The answers by child come first, so `find` prefers them to a row of the same child in a list
  // that was fetched for a classmate.
  const days = [...asked, ...lists.flat()];
  // The result has one row for each child, in the order of `children`. `markAsSeen` pairs the days
  // by id and relies on nobody being left out, which is why a child without a row is an error and
  // not a gap.
  return children.map((child) => {
    const day = days.find(({ studentId }) => studentId === child.studentId);
    if (!day) throw new Error(`${child.fullName} is in no list of its class`);
    return day;
  });
}

async function fetchMainClassDays(
  service: Service,
  children: readonly StudentSummary[],
  date: Date,
): Promise<StudentAttendanceRow[]> {
  const studentIds = children.map(({ studentId }) => studentId);
  const body = { filterDate: formatDate(date, MIDNIGHT), studentIds };
  const options = { body, reply: list(StudentAttendanceDetail) };
  const details = await service.ask('business', `${PATH}/Student/ByListId`, options);
  // Going through the children, not through the details, keeps their order and gives each row the
  // child as `known`, so that it keeps the class name that the caller had.
  return children.flatMap((child) => {
    const { studentId, classroomId } = child;
    const detail = details.find(({ StudentId }) => StudentId === studentId);
    // A child that names no class accepts whatever class the service tells of. For one that does,
    // a detail of another class is dropped here, and `fetchStudentDays` then looks in the list of
    // the class that was named.
    const isOfClass = !classroomId || detail?.ClassroomId === classroomId;
    return detail && isOfClass ? attendanceRow(detail, child) : [];
  });
}

/** Those of a list of people who are children here, with all their classes. */
export async function fetchStudentsById(
  service: Service,
  studentIds: readonly string[],
  date: Date,
  signal?: AbortSignal,
): Promise<StudentAttendanceDetail[]> {
  // The ids go out twice, joined by commas in the query and as a list in the body. The records
  // come back unconverted, so a caller who wants rows has to pass them through `rowsOf`.
  const query = { filterDate: formatDate(date, TIME), studentIds: studentIds.join(',') };
  const options = { query, body: studentIds, reply: list(StudentAttendanceDetail), signal };
  return service.ask('business', 'teacher-mobile/Students/ByListId', options);
}

/**
 * `attendanceRow` gives an empty id where the service sends none. Such a row can't be matched with
 * a child or marked, so it is left out.
 */
export function rowsOf(details: readonly StudentAttendanceDetail[]): StudentAttendanceRow[] {
  return details.map((detail) => attendanceRow(detail)).filter(({ studentId }) => studentId);
}

/** Without a class, the figures of all that the user may see. */
export function fetchAttendanceDashboard(
  service: Service,
  { classroomId, date }: { classroomId: string | undefined; date: Date },
  signal?: AbortSignal,
): Promise<AttendanceDashboard> {
  const query = { filterDate: formatDate(date, TIME), classroomId };
  const options = { query, reply: AttendanceDashboard, signal };
  return service.get('business', `${PATH}/Dashboard/v2`, options);
}

export function fetchAttendanceByClass(
  service: Service,
  { date, classType }: { date: Date; classType: number },
  signal?: AbortSignal,
): Promise<ClassAttendanceStats[]> {
  const query = { filterDate: formatDate(date, TIME), classType };
  const options = { query, reply: list(ClassAttendanceStats), signal };
  return service.get('business', `${PATH}/Dashboard-detailV2`, options);
}

export async function fetchOverviewToday(
  service: Service,
  classroomId: string | undefined,
  signal?: AbortSignal,
): Promise<ClassroomOverviewToday> {
  const path = at`Classroom/${classroomId}/OverviewToday`;
  return service.get('business', `${PATH}/${path}`, { reply: ClassroomOverviewToday, signal });
}

export interface MonthQuery {
  classroomId: string;
  /** Any day of the month. */
  month: Date;
}

/** All children of a class with their month, or only those with days that nobody has marked. */
export async function fetchClassMonth(
  service: Service,
  { classroomId, month, onlyUnmarked }: MonthQuery & { onlyUnmarked: boolean },
  signal?: AbortSignal,
): Promise<PeriodAttendanceRow[]> {
  // The service does the narrowing by this number; nothing is filtered by state after the reply.
  const attendanceStatus = onlyUnmarked ? 0 : -1;
  const query = { classroomId, filterDate: formatDate(month, MONTH_FIRST), attendanceStatus };
  const options = { query, reply: list(StudentPeriodAttendance), signal };
  const periods = await service.get('business', `${PATH}/ByMonth`, options);
  // `periodRow` turns a missing id into an empty text, which this filter then removes.
  return periods.map(periodRow).filter(({ studentId }) => studentId);
}

interface PeriodQuery {
  classroomId: string;
  start: Date;
  end: Date;
  search?: string | undefined;
  skip: number;
  take: number;
}

/** The children of a class or the whole school with their week or month, page by page. */
export async function fetchPeriod(
  service: Service,
  { classroomId, start, end, search = '', skip, take }: PeriodQuery,
  signal?: AbortSignal,
): Promise<PeriodAttendanceRow[]> {
  // A search that comes to nothing is sent as null instead of an empty text.
  const body = {
    classroomId,
    attendanceStatus: 0,
    startDate: formatDate(start, TIME),
    endDate: formatDate(end, TIME),
    skip,
    take,
    keySearch: searchedName(search) || null,
  };
  const options = { body, reply: pageOf(StudentPeriodAttendance), signal };
  // Unlike in `fetchClassMonth`, rows without an id stay, so the length of the result is that of
  // the page.
  return (await service.ask('business', `${PATH}/ListByFilter`, options)).map(periodRow);
}

/**
 * Without an id in the reply, the row has an empty `studentId`; the id that was asked for is not
 * put in its place.
 */
export async function fetchStudentMonth(
  service: Service,
  { studentId, classroomId, month }: MonthQuery & { studentId: string },
  signal?: AbortSignal,
): Promise<PeriodAttendanceRow> {
  const query = { studentId, filterDate: formatDate(month, MONTH_FIRST), classroomId };
  const options = { query, reply: StudentPeriodAttendance, signal };
  return periodRow(await service.get('business', `${PATH}/ByMonth-DetailV2`, options));
}

/** What is recorded of a child on some days, which may lie in several months. */
export async function fetchDayRecords(
  service: Service,
  { studentId, classroomId = '' }: StudentSummary,
  days: readonly Date[],
): Promise<DayRecord[]> {
  // One day stands for each month, since a request brings the whole month. For 30 September, 1
  // October and 2 October the map holds two entries, 30 September and 2 October, so two requests
  // are sent. No days means no request and an empty result.
  const months = new Map(days.map((day) => [formatDate(day, 'yyyy-MM'), day]));
  const periods = await Promise.all(
    [...months.values()].map((month) =>
      fetchStudentMonth(service, { studentId, classroomId, month }),
    ),
  );
  // The months bring more days than were asked for, so only matching dates are kept. The records
  // follow the order of the months and of the replies, not that of `days`, and a day without a
  // record simply has none.
  return periods
    .flatMap(({ dayRecords }) => dayRecords)
    .filter((record) => days.some((day) => isSameDate(day, record.day)));
}

/** A child's month for the profile; the older profile names no class. */
export function fetchProfileMonth(
  service: Service,
  studentId: string | undefined,
  month: Date,
  classroomId?: string,
  signal?: AbortSignal,
): Promise<StudentMonthAttendance> {
  // An empty class id counts as none and leads to the older path.
  const path = at`Student/${studentId}/` + (classroomId ? 'ByMonthv2' : 'ByMonth');
  const query = { dateOfMonth: formatDate(month, TIME_WITH_MINUTE_TWICE), classroomId };
  return service.get('business', `${PATH}/${path}`, {
    query,
    reply: StudentMonthAttendance,
    signal,
  });
}

export type StatusPath =
  'StatusInClass' | 'StatusWentHome' | 'StatusNotCheckedIn' | 'CancelWentHome' | 'StatusAbsent';

interface StatusExtras {
  reason?: string | undefined;
  photo?: AttendancePhoto | undefined;
}

/** Changes one child's state; gives the child's day as it is now. */
export async function putStatus(
  service: Service,
  path: StatusPath,
  child: StudentSummary,
  date: Date,
  { reason, photo }: StatusExtras = {},
): Promise<StudentAttendanceDetail> {
  // Only a missing reason becomes null; an empty one is sent as it is. `statusRequest` makes a new
  // object for each call, so adding the photo on the next line changes nothing that others hold.
  const body = { ...statusRequest(child, date), AbsenceReason: reason ?? null };
  if (photo) body.AttendanceImages = [photo];
  return service.put('business', `${PATH}/${path}`, { body, reply: StudentAttendanceDetail });
}

/** The same for several children at once, with one photo of them all. */
export async function putStatuses(
  service: Service,
  path: 'StatusInClass' | 'StatusWentHome',
  children: readonly StudentSummary[],
  date: Date,
  photo?: AttendancePhoto,
): Promise<StudentAttendanceDetail[]> {
  // Each child's own `AttendanceImages` stays null here: the shared photo is sent once, beside the
  // list. Without a photo that outer list is empty, not null.
  const StudentAttendances = children.map((child) => statusRequest(child, date));
  const body = { StudentAttendances, AttendanceImages: photo ? [photo] : [] };
  const reply = list(StudentAttendanceDetail);
  return service.put('business', `${PATH}/${path}/Batch`, { body, reply });
}

function statusRequest(
  { classroomId, studentId, className, fullName }: StudentSummary,
  date: Date,
) {
  // The casts widen the type beyond null, so that `putStatus` may later set the photo. Fields that
  // the child lacks are sent as null instead of being left out of the JSON.
  return {
    classroomId: classroomId ?? null,
    StudentId: studentId,
    AttendanceDate: formatDate(date, TIME),
    AbsenceReason: null as string | null,
    AttendanceImages: null as AttendancePhoto[] | null,
    ClassName: className ?? null,
    FullName: fullName ?? null,
  };
}

/**
 * The days should be in ascending order: `approveLeaveRequest` takes the first and the last as the
 * ends of the leave, while `postAbsence` records each of them.
 */
export interface Absence {
  days: readonly Date[];
  status: typeof AttendanceStatus.absent | typeof AttendanceStatus.absentNoPermission;
  reason: string;
}

export async function postAbsence(
  service: Service,
  { classroomId, studentId }: StudentSummary,
  { days, status, reason }: Absence,
): Promise<void> {
  // Without days there is nothing to record, and no request is sent.
  if (days.length === 0) return;
  // Each day becomes a model of its own with the same state and reason, so three days make three
  // entries in a single request.
  const body = days.map((day) => ({
    model: {
      classroomId,
      studentId,
      attendanceDate: formatDate(day, DAY),
      attendanceStatus: status,
      absenceReason: reason,
    },
  }));
  await service.post('business', `${PATH}/Batch`, { body });
}

/** Confirms a parent's request, for its days or, without them, for this one day. */
export async function approveLeaveRequest(
  service: Service,
  child: StudentAttendanceRow,
  { date, reason, absence }: { date: Date; reason: string; absence?: Absence },
): Promise<void> {
  // With an absence for 15, 16 and 17 October, `FromDate` is the 15th and `ToDate` the 17th; days
  // left out between them are not visible in the request. Such an absence needs at least one day.
  // `AttendanceDate` is `date` in either case.
  const body = {
    StudentLeaveRequestId: child.studentLeaveRequestId,
    ClassroomId: child.classroomId,
    Reason: reason,
    AttendanceDate: formatDate(date, DAY),
    ...(absence
      ? {
          FromDate: formatDate(absence.days[0], TIME),
          ToDate: formatDate(absence.days.at(-1), TIME),
          StatusAttendance: absence.status,
        }
      : { ModifiedDate: null }),
  };
  // A failure is handed to `tellIfGone` with a text saying that the request is no longer waiting
  // for confirmation.
  await service
    .put('business', 'teacher-mobile/StudentLeaveRequests/Approve/v2', { body })
    .catch(tellIfGone(t('Đơn xin nghỉ không còn chờ xác nhận')));
}

/** Tells the parents of a class how their children's day was recorded. */
export async function notifyParents(
  service: Service,
  { classroomId, date, name }: { classroomId: string | undefined; date: Date; name: string },
): Promise<void> {
  // `name` is no part of the body; it travels beside it in the options of the request.
  const body = { ClassroomId: classroomId, AttendanceDate: formatDate(date, DAY) };
  await service.post('business', `${PATH}/Notification`, { body, name });
}

/** Asks a child's teachers to make up for the days of a month that nobody has marked. */
export async function remindTeachers(
  service: Service,
  { classroomId, studentId }: StudentSummary,
  { month, count, name }: { month: Date; count: number; name: string },
): Promise<void> {
  // The month is split into two texts, so October 2025 goes out as month 10 and year 2025. The
  // count is the caller's and is not checked against the month here.
  const body = {
    classroomId,
    studentId,
    numNotCheckIn: count,
    month: formatDate(month, 'M'),
    year: formatDate(month, 'yyyy'),
  };
  await service.post('business', `${PATH}/Notification-Teacher`, { body, name });
}
