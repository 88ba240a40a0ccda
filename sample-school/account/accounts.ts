/** Kinds of staff, by the number that the service gives them. */
export const Role = {
  admin: 1,
  principal: 2,
  teacher: 3,
  medicalStaff: 4,
  nutritionOfficer: 5,
  attendanceOfficer: 6,
  mediaStaff: 8,
} as const;
export type Role = (typeof Role)[keyof typeof Role];

export interface Account {
  userName: string;
  password: string;
  /** What one sees when signing in with it. */
  shows: string;
  /** Its role at the first school, at the second, …; nothing where it doesn't work. */
  roles: (Role | undefined)[];
  /** Opens the newer teacher area. */
  newer?: true;
  /** Teaches nobody. */
  withoutClass?: true;
  /** May only take attendance. */
  attendanceOnly?: true;
  twoStep?: true;
  /** Has no password yet. */
  firstSignIn?: true;
  agreementsPending?: true;
  locked?: true;
  /** Known to the school only, not to the identity service. */
  local?: true;
}

/** Every one-time code. Where only four digits are asked for, the first four. */
export const ONE_TIME_CODE = '123456';

const password = 'Matkhau1';

export const accounts: readonly Account[] = [
  { userName: 'teacher', password, shows: 'classic teacher', roles: [Role.teacher] },
  {
    userName: 'face',
    password,
    shows: 'classic teacher, school that marks by face',
    roles: [undefined, Role.teacher],
  },
  { userName: 'newer', password, shows: 'newer teacher', roles: [Role.teacher], newer: true },
  { userName: 'manager', password, shows: 'manager of a school', roles: [Role.principal] },
  { userName: 'media', password, shows: 'media staff', roles: [Role.mediaStaff] },
  {
    userName: 'attendance',
    password,
    shows: 'attendance officer, other features closed',
    roles: [Role.attendanceOfficer],
    attendanceOnly: true,
  },
  {
    userName: 'schools',
    password,
    shows: 'choice of school: teacher, manager and newer teacher',
    roles: [Role.teacher, Role.principal, Role.teacher],
    newer: true,
  },
  {
    userName: 'twostep',
    password,
    shows: `two-step verification, code ${ONE_TIME_CODE}`,
    roles: [Role.teacher],
    twoStep: true,
  },
  {
    userName: 'first',
    password: '',
    shows: `first sign-in: create a password, code ${ONE_TIME_CODE}`,
    roles: [Role.teacher],
    newer: true,
    firstSignIn: true,
  },
  {
    userName: 'agreement',
    password,
    shows: 'terms of use not accepted yet',
    roles: [Role.teacher],
    agreementsPending: true,
  },
  {
    userName: 'noclass',
    password,
    shows: 'teacher without a class, account of the school only',
    roles: [Role.teacher],
    withoutClass: true,
    local: true,
  },
  { userName: 'locked', password, shows: 'locked account', roles: [Role.teacher], locked: true },
];
