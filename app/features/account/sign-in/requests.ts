import type { Service } from '#service/service.ts';
import { refusalOf } from '#session/login-result-code.ts';
import { AccountCheckResult, AuthenticatorInfo } from './records';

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
