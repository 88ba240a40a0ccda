import type { LoginResult } from './records';

export type PermissionModule =
  | 'Student'
  | 'StudentAttendance'
  | 'StudentComment'
  | 'Evaluation'
  | 'Measurement'
  | 'Meal'
  | 'Activity';

const CLOSED = 1;
const NEEDS_APPROVAL = 4;

/** A session without any entry opens every module; else a module without one is closed. */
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

function permissionCodes(permission: unknown): Record<string, unknown[]> {
  if (typeof permission !== 'object' || permission === null) return {};
  return Object.fromEntries(
    Object.entries(permission).map(([module, codes]) => [module, [codes].flat()]),
  );
}
