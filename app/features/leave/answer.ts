import type { App } from '#app.ts';
import { openAbsence } from '#features/attendance/absence/absence-sheet.tsx';
import { arrivalOfOne, arrivesOn, type ChildAction } from '#features/attendance/controls.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { attendanceRoutes } from '#features/attendance/routes.ts';
import { changeStatus, logAttendance } from '#features/attendance/status-changes.ts';
import { EAttendanceMethod } from '#session/records.ts';
import type { StudentLeaveRequest } from './requests';

const arrivals = {
  [EAttendanceMethod.faceRecognize]: 'arriveByFace',
  [EAttendanceMethod.captureImage]: 'arriveByPhoto',
  [EAttendanceMethod.noUseImage]: 'arrive',
} as const satisfies Record<EAttendanceMethod, ChildAction>;

/** What can be done about a request that waits. Media staff only confirm. */
export function answersTo(app: App, date: Date): ChildAction[] {
  const mayArrive = arrivesOn(app, date) && app.mode !== 'mediaStaff';
  return mayArrive ? [arrivals[app.session.attendanceMethod], 'openRequest'] : ['openRequest'];
}

/**
 * Confirms a request, or marks the child as arrived all the same: on `date`, in its own class. True
 * once the request is answered; taking a photo tells by itself what it has changed.
 */
export async function answerRequest(
  app: App,
  action: ChildAction,
  child: StudentLeaveRequest,
  date: Date,
): Promise<boolean> {
  const { attended } = AttendanceStatus;
  const routes = attendanceRoutes[app.area];
  switch (action) {
    case 'arrive':
      return !!(await changeStatus(app, 'arrive', child, date));
    case 'arriveByPhoto':
      await app.navigator.open(routes.byPhoto, {
        argumentAttendanceFor: attended,
        argumentStudent: child,
        argumentDate: date,
      });
      return false;
    case 'arriveByFace':
      await app.navigator.open(routes.byFace, {
        argumentAttendanceFor: attended,
        argumentClassroom: { ClassroomId: child.classroomId, ClassName: child.className },
        argumentDate: date,
        argumentStudentList: [child],
      });
      return false;
    case 'openRequest': {
      logAttendance(app, 'Điểm danh nghỉ');
      const result = await openAbsence(app, { child, date });
      if (result !== 'arrives') return result === 'saved';
      return answerRequest(app, arrivalOfOne(app), child, date);
    }
    default:
      return false;
  }
}
