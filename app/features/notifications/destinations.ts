/*
 * Holds the actions that open a page for a notification, each called with the app and the target
 * read from it. Some are ready to use, others are made by a function from a route or from another
 * action. Those that need an identifier return without opening when it is missing. Those about a
 * class look it up in the session, and some select it there first, so that the page opens for that
 * class.
 */
import type { App } from '#app.ts';
import { periodRow } from '#features/attendance/rows.ts';
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { needSchoolClasses } from '#session/sync.ts';
import { refreshArea } from '#shell/area.ts';
import type { PlainRouteName } from '#shell/routes.ts';
import type { Target } from './records';

/** Opens what a notification is about. Where it doesn't say enough, nothing opens. */
export type Destination = (app: App, target: Target) => unknown;

export const page =
  (name: PlainRouteName): Destination =>
  ({ navigator }) =>
    navigator.open(name);

/** It is only to be read. */
export const nowhere: Destination = () => {};

/** Teacher, classes and school have changed. */
export const newData: Destination = (app) => refreshArea(app);

export const leaveRequests: Destination = ({ navigator }, { classroomId }) =>
  navigator.open('/teacher-new/managementAbsent', { classroomId });

/**
 * `isAnswer` tells the page that the identifier is that of the message answered, not of the
 * answer.
 */
export const message =
  (route: '/reminderDetail' | '/reminderDetailV2'): Destination =>
  ({ navigator }, { messageId, isAnswer, student }) =>
    messageId &&
    navigator.open(route, {
      argumentReminder: { id: messageId },
      argumentStudent: student,
      argumentReminderReply: isAnswer,
    });

export const medicine: Destination = ({ navigator }, { medicineId }) =>
  medicineId && navigator.open('/medicineDetail', { argumentMedicine: { id: medicineId } });

/**
 * Spreading a missing month adds nothing, so the page then gets the student alone; otherwise month
 * and year stand beside the student, as in `month: 3, year: 2025`.
 */
export const fees: Destination = ({ navigator }, { student, month }) =>
  student.studentId && navigator.open('/listCollectionPeriods', { student, ...month });

export const childMonth: Destination = ({ navigator }, { student, month }) => {
  if (!month || !student.studentId) return;
  // The blank row comes first, so that the student's own fields win over its defaults.
  navigator.open('/teacher-new/attendanceStudentMonth', {
    student: { ...periodRow({}), ...student },
    date: firstDayOf(month),
  });
};

export const workMonth =
  (
    route: '/teacher-new/timeKeeping/detail' | '/facility-management/timeKeeping/detail',
  ): Destination =>
  ({ navigator }, { month }) =>
    navigator.open(route, month && { month: firstDayOf(month) });

/** With the class that it tells of; that of the app stays. */
export const attendance: Destination = ({ session, navigator }, { classroomId }) => {
  // A class that isn't among hers leaves this undefined, and the page opens without an argument.
  const argumentClassroom = session.classes.find((one) => isSameId(classroomId, one));
  navigator.open('/attendance', argumentClassroom && { argumentClassroom });
};

/** Children who have not been marked. */
export const unmarked =
  (open: Destination): Destination =>
  (app, target) => {
    open(app, target);
    logUnmarked(app.analytics);
  };

export const unmarkedInClass: Destination = (app, { classroomId }) => {
  // Logged only when the class was found and its page is on the way.
  if (openInClass(app, '/teacher-new/attendance', [classroomId])) logUnmarked(app.analytics);
};

export const facesOfClass: Destination = (app, { classroomIds }) =>
  openInClass(app, '/teacher-new/faceRecognizerSetting', classroomIds);

/** Changes to the first of the classes, unless another of them is chosen; false if it isn't hers. */
function openInClass(app: App, name: PlainRouteName, ids: readonly (string | undefined)[]) {
  const { session, navigator } = app;
  // Looks through all identifiers before it changes anything: if the current class is second in
  // the list, it stays selected and the first is ignored.
  if (ids.some((id) => id === WHOLE_SCHOOL_ID || isSameId(id, session.classroom))) {
    void navigator.open(name);
    return true;
  }
  // An empty list has no first identifier, which matches no class, so the result is false.
  const classroom = session.classes.find((one) => isSameId(ids[0], one));
  if (!classroom) return false;
  // Selected before the refresh, which then works with the new class and opens the page; it isn't
  // awaited, so true comes back before the page is there.
  session.selectClass({ ...classroom, IsSelected: true });
  void refreshArea(app, name);
  return true;
}

function logUnmarked(analytics: App['analytics']) {
  analytics.log('Nuôi dạy trẻ', 'Điểm danh', 'Xem chưa điểm danh');
}

/** The children of the class that one of them has come to. */
export const newChild =
  (name: '/studentProfile' | '/teacher-new/lstProfile'): Destination =>
  ({ session, analytics, navigator }, { classroomId }) => {
    const classroom = session.classes.find((one) => isSameId(classroomId, one));
    if (!classroom) return;
    analytics.log('Khác', 'Đăng nhập', 'Chọn lớp');
    // Selected before the page opens, since the page gets no class as an argument.
    session.selectClass({ ...classroom, IsSelected: true });
    navigator.open(name);
  };

export const childrenOfSchool: Destination = async (app, { classroomId }) => {
  const { service, session, navigator } = app;
  const find = () => session.schoolClassChoices().find((one) => isSameId(classroomId, one));
  // The classes are loaded only if this one isn't known yet, and then searched once more; if it is
  // still not there, nothing opens.
  if (!find()) await app.task(() => needSchoolClasses(service, session), { isRead: true });
  const argumentClassroom = find();
  if (argumentClassroom) navigator.open('/facility-management/listProfile', { argumentClassroom });
};

function isSameId(id: string | undefined, { ClassroomId }: Classroom): boolean {
  // Upper and lower case count as equal. A missing identifier matches nothing, not even a class
  // without one.
  return !!id && id.toLowerCase() === ClassroomId?.toLowerCase();
}

function firstDayOf({ month, year }: NonNullable<Target['month']>): Date {
  // `Date` counts months from 0: month 3 of 2025 becomes `new Date(2025, 2, 1)`, the first of
  // March in local time.
  return new Date(year, month - 1, 1);
}
