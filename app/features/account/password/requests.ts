import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import type { Service } from '#service/service.ts';
import { LoginResultCode, refusalOf } from '#session/login-result-code.ts';
import type { LoginRequest } from '#session/records.ts';
import { requestSession } from '#session/sign-in.ts';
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
      if (isClearNo(error)) return false;
      throw error;
    },
  );
  const action = isShared
    ? 'Account/TAVOID/ChangePasswordTAVOID'
    : 'Account/ChangePasswordLocalTeacher';
  await postAction(service, action, change);
}

function isClearNo(error: unknown): boolean {
  if (!(error instanceof ServiceError) || error.kind !== 'refused') return false;
  return error.status < 500 && error.status !== 401;
}

/** Tried with a sign-in: a right password may still need a code, or the choice of a school. */
export async function isPasswordOf({ service, deviceId }: App, UserName: string, Password: string) {
  const body: LoginRequest = { UserName, Password, DeviceId: deviceId };
  try {
    await requestSession(service, 'accounts/login', body);
    return true;
  } catch (error) {
    const { loginFail, loginWithOTP, loginManyTenant } = LoginResultCode;
    const { Error: code } = refusalOf(error);
    if (code === loginFail) return false;
    if (code === loginWithOTP || code === loginManyTenant) return true;
    throw error;
  }
}
