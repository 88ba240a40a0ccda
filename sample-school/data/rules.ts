import { guid } from './chance';
import { dayOf } from './days';

const HOLIDAYS = [
  { name: 'Tết Dương lịch', from: '01-01', to: '01-01' },
  { name: 'Giải phóng miền Nam và Quốc tế Lao động', from: '04-30', to: '05-01' },
  { name: 'Quốc khánh', from: '09-01', to: '09-02' },
];

/** None on the day the school is made: a first look must not find it closed. */
export function makeHolidays(schoolId: string, now: Date) {
  const today = dayOf(now).slice(5);
  return HOLIDAYS.filter(({ from, to }) => today < from || to < today).map(
    ({ name, from, to }) => ({
      HolidayId: guid(schoolId, 'holiday', name),
      HolidayName: name,
      FromDate: `${now.getFullYear()}-${from}T00:00:00`,
      ToDate: `${now.getFullYear()}-${to}T00:00:00`,
      Description: `Toàn trường nghỉ ${name}`,
    }),
  );
}

/** How attendance is taken at the first, second and third school: plain, by face, by photo. */
const ATTENDANCE_SETUP = [3, 1, 2];

/** Open from Monday to Friday, and on the weekday on which the school is made. */
export function makeOptions(index: number, now: Date) {
  return {
    LearningSatuday: false,
    LearningTime: [...new Set([1, 2, 3, 4, 5, weekday(now)])],
    AttendanceSetup: ATTENDANCE_SETUP[index],
    // At the second school the teachers' comments wait for a manager.
    IsCommentApprovalRequired: index === 1,
    IsPostApprovalRequired: false,
    IsEvaluationApprovalRequired: false,
    IsAutoNotificationAttendance: false,
    AllowTeacherAttendanceWholeSchool: true,
    LinkPolicyAttachment: '/sample/documents/storage-policy',
    EmployeeAttendanceMethod: '1,3',
    EmployeeAttendanceArrivalTimeDefault: '07:30',
    EmployeeAttendanceDepartureTimeDefault: '17:00',
    IsTagWarning: true,
    PostLoadOrder: 1,
    ExtraClassrooomConfig: ['StudentAttendance', 'LeaveRequest', 'Communication'].map(
      (SubsystemCode) => ({
        SubsystemCode,
        ParentSubsystemCode: 'RaisingChildren',
        IsApply: true,
        IsSystem: true,
      }),
    ),
  };
}

/** From 1, Monday, to 7, Sunday. */
export function weekday(date: Date): number {
  return date.getDay() || 7;
}
