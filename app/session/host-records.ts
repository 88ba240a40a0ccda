/**
 * The records as the host application reads them: every field is there, an absent one as null. Only
 * a user, a role and the classes of a teacher may be missing.
 */
import {
  type Classroom,
  EClassType,
  type Employee,
  type EmployeeRole,
  type LoginResult,
  type LoginUser,
  type SchoolOption,
  type TokenRefreshResult,
} from './records';

/**
 * User is taken out because it needs its own conversion and, unlike the other fields, is left out
 * when absent. Completing the rest in two parts keeps User between TokenTimeout and Permission in
 * the key order.
 */
export function hostLogin({ User, ...login }: LoginResult) {
  return {
    ...complete(login, ['Token', 'RefreshToken', 'TokenTimeout']),
    ...(User && { User: hostUser(User) }),
    ...complete(login, ['Permission', 'AbTesting']),
  };
}

export function hostTokens(tokens: TokenRefreshResult) {
  return complete(tokens, ['AccessToken', 'RefreshToken', 'TokenTimeout']);
}

/**
 * Classes and role are added only if present; an empty class list is truthy and so stays as [].
 */
export function hostTeacher({ ClassroomTeachingAssignment, Role, ...teacher }: Employee) {
  return {
    ...complete(teacher, [
      'EmployeeId',
      'EmployeeAvatar',
      'FirstName',
      'LastName',
      'FullName',
      'Gender',
      'DateOfBirth',
      'PhoneNumber',
      'Email',
      'Status',
      'RoleId',
    ]),
    ...(ClassroomTeachingAssignment && {
      ClassroomTeachingAssignment: ClassroomTeachingAssignment.map(hostClassroom),
    }),
    ...(Role && { Role: hostRole(Role) }),
  };
}

export function hostClassroom(classroom: Classroom) {
  // The default has to be filled in before complete runs, which would turn an absent ClassType
  // into null.
  return complete({ ...classroom, ClassType: classroom.ClassType ?? EClassType.mainClass }, [
    'ClassroomId',
    'ClassName',
    'IsSelected',
    'ClassType',
  ]);
}

/** Two of the options have other names there. */
export function hostOptions({ LearningSatuday, AttendanceSetup, ...options }: SchoolOption) {
  // Taking the two options out by their old names keeps these from the host. Options not listed
  // below, such as ExtraClassrooomConfig, are dropped by complete.
  const renamed = { LearningSaturday: LearningSatuday, AttendanceMethod: AttendanceSetup };
  return complete({ ...options, ...renamed }, [
    'LearningSaturday',
    'IsCommentApprovalRequired',
    'IsPostApprovalRequired',
    'IsEvaluationApprovalRequired',
    'LearningTime',
    'AttendanceMethod',
    'IsAutoNotificationAttendance',
    'LinkPolicyAttachment',
    'AllowTeacherAttendanceWholeSchool',
    'EmployeeAttendanceMethod',
    'EmployeeAttendanceArrivalTimeDefault',
    'EmployeeAttendanceDepartureTimeDefault',
    'IsTagWarning',
    'PostLoadOrder',
  ]);
}

function hostUser({ Roles, ...user }: LoginUser) {
  const names = ['UserName', 'FullName', 'TavoId', 'UserId', 'TenantId', 'TenantName'] as const;
  // Absent roles become null here, unlike an absent User or Role, which loses its key; an empty
  // list stays empty.
  return { ...complete(user, names), Roles: Roles?.map(hostRole) ?? null };
}

function hostRole(role: EmployeeRole) {
  return complete(role, ['RoleId', 'RoleName', 'Description', 'IsSystem', 'DictionaryKey']);
}

/** These fields of it, all there. */
export function complete<Fields extends object>(record: Fields, names: readonly (keyof Fields)[]) {
  // Only null and undefined become null, so false, 0 and an empty text survive. The result has
  // exactly the given names, in their order; other fields of the record are dropped.
  return Object.fromEntries(names.map((name) => [name, record[name] ?? null]));
}
