import { fallback, nonNullish, optional, parse, picklist, pipe, transform, unknown } from 'valibot';
import {
  anything,
  bool,
  guid,
  int,
  list,
  number,
  personName,
  type Read,
  record,
  type Schema,
  text,
} from '#service/reply.ts';

export const EmployeeRoleKind = {
  admin: 1,
  principal: 2,
  teacher: 3,
  medicalStaff: 4,
  nutritionOfficer: 5,
  attendanceOfficer: 6,
  mediaStaff: 8,
} as const;

export const EmployeeRole = record({
  RoleId: text,
  RoleName: text,
  Description: text,
  IsSystem: bool,
  DictionaryKey: picklist(Object.values(EmployeeRoleKind)),
});
export type EmployeeRole = Read<typeof EmployeeRole>;

export const EClassType = { mainClass: 1, subClass: 2 } as const;

export const Classroom = record({
  ClassroomId: text,
  ClassName: text,
  IsSelected: bool,
  /** Absent counts as a main class. */
  ClassType: int,
});
export type Classroom = Read<typeof Classroom>;

/** Without those that have no identifier: they can't be told from having no class at all. */
export const Classrooms: Schema<Classroom[]> = pipe(
  list(Classroom),
  transform((all) => all.filter(({ ClassroomId }) => ClassroomId)),
);

/** Stands for all classes of the school. */
export const WHOLE_SCHOOL_ID = '00000000-0000-0000-0000-000000000000';
export const wholeSchool: Classroom = { ClassroomId: WHOLE_SCHOOL_ID, ClassName: 'Toàn trường' };

/** The signed-in member of staff. */
export const Employee = record({
  EmployeeId: text,
  EmployeeAvatar: text,
  FirstName: text,
  LastName: text,
  FullName: personName,
  Gender: number,
  DateOfBirth: text,
  PhoneNumber: text,
  Email: text,
  Status: number,
  RoleId: text,
  ClassroomTeachingAssignment: Classrooms,
  Role: EmployeeRole,
});
export type Employee = Read<typeof Employee>;

export const LoginUser = record({
  UserName: text,
  FullName: personName,
  TavoId: text,
  UserId: text,
  TenantId: text,
  TenantName: text,
  Roles: list(EmployeeRole),
});
export type LoginUser = Read<typeof LoginUser>;

export const LoginResult = record({
  Token: text,
  RefreshToken: text,
  /** In seconds. */
  TokenTimeout: int,
  User: LoginUser,
  Permission: anything,
  /** Opens the newer teacher area. */
  AbTesting: bool,
});
export type LoginResult = Read<typeof LoginResult>;

export interface LoginRequest {
  UserName: string;
  Password: string;
  DeviceId: string | null;
}

/** A school at which the user works. */
export const TenantItem = record({
  TenantId: text,
  TenantName: text,
  Address: text,
  Image: text,
});
export type TenantItem = Read<typeof TenantItem>;

export const TokenRefreshResult = record({
  AccessToken: text,
  RefreshToken: text,
  TokenTimeout: int,
});
export type TokenRefreshResult = Read<typeof TokenRefreshResult>;

export const EAttendanceMethod = { faceRecognize: 1, captureImage: 2, noUseImage: 3 } as const;
export type EAttendanceMethod = (typeof EAttendanceMethod)[keyof typeof EAttendanceMethod];

/** A value that is no list stands for Monday to Saturday. */
const learningDays = pipe(
  nonNullish(unknown()),
  transform((days) => (Array.isArray(days) ? parse(list(int), days) : [1, 2, 3, 4, 5, 6])),
) as Schema<number[]>;

/** A right that 1 doesn't give. */
const trueOrFalse = fallback(optional(bool), undefined);

/** What the school has decided about the app. */
export const SchoolOption = record({
  LearningSatuday: bool,
  IsCommentApprovalRequired: bool,
  IsPostApprovalRequired: bool,
  IsEvaluationApprovalRequired: bool,
  /** 1 Monday … 6 Saturday, 0 or 7 Sunday. */
  LearningTime: learningDays,
  AttendanceSetup: picklist(Object.values(EAttendanceMethod)),
  IsAutoNotificationAttendance: bool,
  LinkPolicyAttachment: text,
  AllowTeacherAttendanceWholeSchool: trueOrFalse,
  EmployeeAttendanceMethod: text,
  EmployeeAttendanceArrivalTimeDefault: text,
  EmployeeAttendanceDepartureTimeDefault: text,
  IsTagWarning: bool,
  PostLoadOrder: number,
  ExtraClassrooomConfig: list(
    record({ SubsystemCode: text, ParentSubsystemCode: text, IsApply: bool, IsSystem: bool }),
  ),
});
export type SchoolOption = Read<typeof SchoolOption>;

export const Holiday = record({
  HolidayId: text,
  HolidayName: text,
  FromDate: text,
  ToDate: text,
  Description: text,
});

export const CommentCriterion = record({
  CommentCriteriaId: guid,
  CommentCriteriaName: text,
  DictionaryKey: int,
});
export type CommentCriterion = Read<typeof CommentCriterion>;

/** A payment of which nobody knows yet whether it is booked, with the periods of the child. */
export const OpenPayment = record({ name: text, periods: list(text) });
export type OpenPayment = Read<typeof OpenPayment>;
