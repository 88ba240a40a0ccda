import { type Employee, type EmployeeRole, EmployeeRoleKind, type LoginResult } from './records';

/** The three areas of screens. They share their code and differ in look, routes and rights. */
export type Area = 'classic' | 'newer' | 'branch';

export type AppMode = 'teacher' | 'teacherNew' | 'mediaStaff' | 'facilityManagement';

/** What the user has chosen to work as, as it is stored. */
export const ModeType = { teacher: 1, facilityManagement: 2, mediaStaff: 3 } as const;

export const appModes = {
  teacher: { area: 'classic', home: '/mainTabBar', hostCode: '1' },
  teacherNew: { area: 'newer', home: '/mainTabBarTeacherNew', hostCode: '2' },
  facilityManagement: { area: 'branch', home: '/mainTabBarFacility', hostCode: '3' },
  mediaStaff: { area: 'branch', home: '/mainTabBarFacility', hostCode: '4' },
} as const satisfies Record<AppMode, { area: Area; home: string; hostCode: string }>;

/** The teacher's record tells the role; until it is there, the sign-in does. */
export function currentRole(teacher: Employee, login: LoginResult): EmployeeRole | undefined {
  return teacher.Role ?? login.User?.Roles?.[0];
}

export function isManager(role: EmployeeRole | undefined): boolean {
  const { admin, principal } = EmployeeRoleKind;
  return role?.DictionaryKey === admin || role?.DictionaryKey === principal;
}

export function isMediaStaff(role: EmployeeRole | undefined): boolean {
  return role?.DictionaryKey === EmployeeRoleKind.mediaStaff;
}

/** May take attendance for classes that are not theirs. */
export function hasAttendanceManagerRole({ User }: LoginResult): boolean {
  const role = User?.Roles?.[0];
  return isManager(role) || role?.DictionaryKey === EmployeeRoleKind.attendanceOfficer;
}

export function appModeOf(
  login: LoginResult | undefined,
  teacher: Employee,
  chosen: number | undefined,
): AppMode {
  if (!login) return 'teacher';
  const role = currentRole(teacher, login);
  const asTeacher = login.AbTesting ? 'teacherNew' : 'teacher';
  switch (chosen) {
    case undefined:
      if (isManager(role)) return 'facilityManagement';
      return isMediaStaff(role) ? 'mediaStaff' : asTeacher;
    case ModeType.facilityManagement:
      return isManager(role) ? 'facilityManagement' : asTeacher;
    case ModeType.mediaStaff:
      return 'mediaStaff';
    default:
      return asTeacher;
  }
}
