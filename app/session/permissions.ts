import type { LoginResult } from './records';

const modules = [
  'Student',
  'RaisingChildren',
  'StudentAttendance',
  'StudentComment',
  'Evaluation',
  'Measurement',
  'Meal',
  'Dashboard',
  'Classroom',
  'Employee',
  'Organization',
  'TeachingAssignment',
  'Profile',
  'Activity',
  'UsersInRole',
] as const;
export type PermissionModule = (typeof modules)[number];

const CLOSED = 1;
const NEEDS_APPROVAL = 4;

/** A session without any known entry opens every module; else a module without one is closed. */
export function isModuleAllowed({ Permission }: LoginResult, module: PermissionModule): boolean {
  const codes = permissionCodes(Permission);
  if (Object.keys(codes).length === 0) return true;
  return codes[module] !== undefined && !codes[module].includes(CLOSED);
}

/** Whether what is written in the module goes out without a manager's approval. */
export function isSentWithoutApproval({ Permission }: LoginResult, module: PermissionModule) {
  const codes = permissionCodes(Permission)[module];
  return codes !== undefined && !codes.includes(NEEDS_APPROVAL);
}

function permissionCodes(permission: unknown): Partial<Record<PermissionModule, unknown[]>> {
  if (typeof permission !== 'object' || permission === null) return {};
  return Object.fromEntries(
    Object.entries(permission)
      .filter(([name]) => modules.some((module) => module === name))
      .map(([module, codes]) => [module, [codes].flat()]),
  );
}
