/*
 * Makes the four calls of password recovery, chained by what each returns. Starting gives a
 * transaction ID; a resend takes it and replies with a record of the same shape, and the check
 * takes it with the code and gives an access token. The reset needs both ID and token, which is
 * why it takes the whole result of the check.
 */
import type { Service } from '#service/service.ts';
import { postAction, readRecord } from '../../action-reply';
import { ForgotPasswordResult, IdentityVerifyResult } from './records';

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

/**
 * Sends one password in both fields, so whether the user's two entries match has to be settled
 * before the call.
 */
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
