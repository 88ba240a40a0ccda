import { wasRefused } from '#service/error.ts';
import type { Service } from '#service/service.ts';
import { postAction } from '../action-reply';

interface PasswordChange {
  OldPassword: string;
  NewPassword: string;
  ConfirmPassword: string;
  UserName: string;
}

/** The account belongs to the identity service, which other apps use too, or to the school alone. */
export async function changePassword(service: Service, change: PasswordChange) {
  const question = 'Account/TAVOID/CheckExistTAVOID';
  const isShared = await postAction(service, question, change, 'ask').then(
    () => true,
    (error) => {
      // The end of a session is no "no".
      if (wasRefused(error) && error.status !== 401) return false;
      throw error;
    },
  );
  const action = isShared
    ? 'Account/TAVOID/ChangePasswordTAVOID'
    : 'Account/ChangePasswordLocalTeacher';
  await postAction(service, action, change);
}
