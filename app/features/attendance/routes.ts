import type { Classroom } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import type { StudentSummary } from '#session/students.ts';
import type { RouteName } from '#shell/routes.ts';
import type { AttendanceStatus, Direction } from './records';
import type { PeriodAttendanceRow, StudentAttendanceRow } from './rows';

const newer = {
  byPhoto: '/teacher-new/attendanceByImage',
  byFace: '/teacher-new/attendanceByFaceRecognize',
  search: '/teacher-new/attendanceSearch',
  photos: '/teacher-new/imageAttendance',
  month: '/teacher-new/attendanceStudentMonth',
} as const satisfies Record<string, RouteName>;

/** The pages that each area has for the same thing. */
export const attendanceRoutes = {
  newer,
  branch: {
    byPhoto: '/facility-management/attendanceByImage',
    byFace: '/facility-management/attendanceByFaceRecognize',
    search: '/facility-management/attendanceSearch',
    photos: '/facility-management/imageAttendance',
    month: '/facility-management/attendanceStudentMonth',
  },
  // It has only two of them, and opens no others.
  classic: {
    ...newer,
    byPhoto: '/attendanceByImage',
    byFace: '/attendanceByFaceRecognize',
  },
} as const satisfies Record<Area, Record<keyof typeof newer, RouteName>>;

/** What a class's day is opened with: from the home, a search or nowhere. */
export interface DayArgs {
  argumentClassroom?: Classroom;
  argumentDate?: Date;
  argumentStatus?: AttendanceStatus;
}

export interface FaceArgs extends Required<Omit<DayArgs, 'argumentStatus'>> {
  argumentAttendanceFor: Direction;
  /** The children of the class; the classic area looks for nobody else. */
  argumentStudentList?: readonly StudentAttendanceRow[];
}

export interface PhotoArgs {
  argumentAttendanceFor: Direction;
  argumentStudent: StudentAttendanceRow;
  argumentDate: Date;
  argumentCanToGallery?: boolean;
}

export interface ChildPhotosArgs extends Required<Omit<DayArgs, 'argumentStatus'>> {
  argumentStudent: StudentAttendanceRow;
}

export interface MonthAttendanceArgs {
  student: PeriodAttendanceRow;
  date: Date;
  /** Lets the user change to another child. */
  pickChild?: (showing: StudentSummary) => Promise<PeriodAttendanceRow | undefined>;
}
