import { picklist } from 'valibot';
import { int, list, personName, type Read, record, text } from '#service/reply.ts';
import { Classroom } from '#session/records.ts';

/** A child's state on one day. */
export const AttendanceStatus = {
  notAttend: 0,
  attended: 1,
  goneHome: 2,
  /** With permission. */
  absent: 3,
  absentNoPermission: 4,
} as const;
export type AttendanceStatus = (typeof AttendanceStatus)[keyof typeof AttendanceStatus];

/** What a photo or a face is taken for. */
export type Direction = typeof AttendanceStatus.attended | typeof AttendanceStatus.goneHome;

export const LeaveRequestStatus = {
  waiting: 1,
  accepted: 2,
  rejected: 3,
  noPermission: 4,
} as const;

const status = picklist(Object.values(AttendanceStatus));

const AttendanceImage = record({
  /** Of the arrival or the departure: a `Direction`. */
  AttendanceImageType: int,
  AttendanceImageUrl: text,
});

/** A parent's request. The older day list has Reason for Content and Created for SendDate. */
const StudentLeaveRequestInfo = record({
  StudentLeaveRequestId: text,
  RelationshipName: text,
  Status: int,
  Content: text,
  Reason: text,
  SendDate: text,
  Created: text,
  StartDate: text,
  EndDate: text,
  ApproveBy: text,
  ApproveGender: int,
  ApproveDate: text,
  ApproveAvatar: text,
});

/** One child's attendance of one day, from the older day list too. */
export const StudentAttendanceDetail = record({
  StudentId: text,
  FullName: personName,
  NickName: personName,
  AvatarUrl: text,
  ClassroomId: text,
  ClassName: text,
  AttendanceDate: text,
  AttendanceStatus: status,
  ArrivalTime: text,
  ArrivalImage: text,
  DepartureTime: text,
  DepartureImage: text,
  AttendanceImages: list(AttendanceImage),
  StudentLeaveRequestId: text,
  LeaveRequestStatus: int,
  RelationshipName: text,
  AbsenceReason: text,
  SendDate: text,
  StartDate: text,
  EndDate: text,
  ApproveBy: text,
  ApproveGender: int,
  ApproveDate: text,
  ApproveAvatar: text,
  StudentLeaveRequest: StudentLeaveRequestInfo,
  NumMessage: int,
  ExtraClassrooms: list(Classroom),
});
export type StudentAttendanceDetail = Read<typeof StudentAttendanceDetail>;

/** One day of a child within a week or a month. */
const StudentDayAttendance = record({
  StudentId: text,
  AttendanceDate: text,
  AttendanceStatus: status,
  AbsenceReason: text,
});

/** One child's week or month. */
export const StudentPeriodAttendance = record({
  StudentId: text,
  FullName: personName,
  NickName: personName,
  AvatarUrl: text,
  ClassroomId: text,
  ClassName: text,
  NumInClass: int,
  NumAbsent: int,
  NumAbsentNoPermission: int,
  NumNotCheckIn: int,
  NotCheckInDates: list(text),
  StudentAttendanceDetails: list(StudentDayAttendance),
});
export type StudentPeriodAttendance = Read<typeof StudentPeriodAttendance>;

/** The figures of a class or the school on one day. */
export const AttendanceDashboard = record({
  TotalStudent: int,
  NotCheckedIn: int,
  TotalInSchool: int,
  TotalWentHome: int,
  /** Absent with permission. */
  LeaveRequest: int,
  LeaveRequestNoPermission: int,
  ImageAttends: list(text),
  ImageWentHomes: list(text),
});
export type AttendanceDashboard = Read<typeof AttendanceDashboard>;

export const ClassroomOverviewToday = record({
  TotalStudent: int,
  NotCheckedIn: int,
  InSchool: int,
  AbsenceSchool: int,
});
export type ClassroomOverviewToday = Read<typeof ClassroomOverviewToday>;

/** The figures of one class among those of the school. */
export const ClassAttendanceStats = record({
  ClassroomId: text,
  ClassName: text,
  AvatarUrl: text,
  Total: int,
  NotCheckedIn: int,
  InClass: int,
  AbsenceSchool: int,
  AbsenceSchoolNoPermission: int,
});
export type ClassAttendanceStats = Read<typeof ClassAttendanceStats>;

/** A child's month as the profile shows it. */
export const StudentMonthAttendance = record({
  SummaryByMonth: record({
    TotalDay: int,
    TotalDayInSchool: int,
    TotalDayAbsence: int,
    TotalDayAbsenceNoPermission: int,
  }),
  AttendanceDetails: list(StudentDayAttendance),
});
export type StudentMonthAttendance = Read<typeof StudentMonthAttendance>;
