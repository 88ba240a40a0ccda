import { parse } from 'valibot';
import type { App } from '#app.ts';
import { hostLogin } from '#session/host-records.ts';
import { LoginResultCode, refusalOf } from '#session/login-result-code.ts';
import type { LoginRequest } from '#session/records.ts';
import { completeSignIn, requestSession } from '#session/sign-in.ts';
import { LoginTenantsResult, TokenDataResult } from './records';
import type { TenantPickerArgs } from './schools-page';

/** Answers about an account that needs a new password first. */
export const UNFINISHED: unknown[] = [
  LoginResultCode.noActive,
  LoginResultCode.userNoConfirm,
  LoginResultCode.accountInactiveNoPass,
  LoginResultCode.accountActiveNoPass,
  LoginResultCode.accountInactiveHasPass,
  LoginResultCode.accountNotActive,
  LoginResultCode.accountNotPass,
  LoginResultCode.emailOrPhoneNumberNotActive,
];

/**
 * Signs in with a password. Gives the way on: to the home, or to the question for a code or a school,
 * with which the service refuses a right password at first.
 */
export async function signInWith(app: App, UserName: string, Password: string) {
  const { service, host, navigator, deviceId } = app;
  const request: LoginRequest = { UserName, Password, DeviceId: deviceId };
  try {
    const login = await requestSession(service, 'accounts/login', request);
    return () => {
      host.call('ActionLogin', hostLogin(login), request);
      return completeSignIn(app, login);
    };
  } catch (error) {
    const { Error: code, Data } = refusalOf(error);
    if (code === LoginResultCode.loginWithOTP) {
      const args = parse(TokenDataResult, Data);
      return () => void navigator.open('/confirmOTPTwoVerify', args);
    }
    if (code === LoginResultCode.loginManyTenant) {
      const { Token, Tenants } = parse(LoginTenantsResult, Data);
      const args: TenantPickerArgs = { token: Token, schools: Tenants };
      return () => void navigator.open('/tenant', args);
    }
    throw error;
  }
}

/** Whether a new password holds, when the answer to it was lost: the way on, or nothing. */
export async function findPassword(app: App, userName: string, password: string) {
  try {
    return await signInWith(app, userName, password);
  } catch (error) {
    const { Error: code } = refusalOf(error);
    if (code === LoginResultCode.loginFail || UNFINISHED.includes(code)) return undefined;
    throw error;
  }
}
