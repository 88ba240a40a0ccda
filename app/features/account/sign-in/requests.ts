import type { Service } from '#service/service.ts';
import { refusalOf } from '#session/login-result-code.ts';
import { postAction, readRecord } from '../action-reply';
import {
  AccountCheckResult,
  AuthenticatorInfo,
  ForgotPasswordResult,
  IdentityVerifyResult,
} from './records';

/** How an account stands. A refusal answers that too; of any other failure nothing is known. */
export async function checkAccount(service: Service, username: string) {
  const options = { query: { username }, reply: AccountCheckResult };
  try {
    return await service.get('auth', 'accounts/checkaccount', options);
  } catch (error) {
    return { ErrorCode: refusalOf(error).Error };
  }
}

export function fetchOtherWays(service: Service, UserName: string) {
  const options = { query: { UserName }, reply: AuthenticatorInfo };
  return service.get('auth', 'accounts/anotherway', options);
}

export type CodePurpose = 'twoFactorAuthen' | 'ContextSendOTPParamEnum.confirmAccount';

/** Has a one-time code sent to an address, or to the user of that name. */
export function sendCode(service: Service, Value: string, Context: CodePurpose) {
  return service.post('auth', 'accounts/sendotp', { body: { Value, Context, Language: 'vi' } });
}

const RECOVERY = 'User/Teacher';
export const RecoveryWay = { email: 0, phone: 1 } as const;

export async function startRecovery(service: Service, UserName: string) {
  const body = { UserName, CompanyCode: null };
  return readRecord(await postAction(service, `${RECOVERY}/Forgot`, body), ForgotPasswordResult);
}

export async function sendRecoveryCode(
  service: Service,
  TransactionID: string | undefined,
  SendMethod: number,
) {
  const body = { TransactionID, CompanyCode: null, SendMethod };
  const data = await postAction(service, `${RECOVERY}/CodeForgot`, body);
  return readRecord(data, ForgotPasswordResult);
}

export async function verifyRecoveryCode(
  service: Service,
  TransactionID: string | undefined,
  Code: string,
) {
  const body = { TransactionID, CompanyCode: null, Code };
  return readRecord(await postAction(service, `${RECOVERY}/Verify`, body), IdentityVerifyResult);
}

export function resetPassword(
  service: Service,
  { TransactionID, AccessToken }: IdentityVerifyResult,
  password: string,
) {
  return postAction(service, `${RECOVERY}/Reset`, {
    TransactionID,
    AccessToken,
    CompanyCode: null,
    Password: password,
    ConfirmPassword: password,
  });
}
