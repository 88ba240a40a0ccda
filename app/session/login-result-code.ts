import { type ApiResponse, isUnclear, ServiceError } from '#service/error.ts';
import { type TextKey, t } from '#text/translate.ts';

/** Why the identity service doesn't let somebody in, or not yet. */
export const LoginResultCode = {
  userNameInvalid: '101',
  loginFail: '102',
  noActive: '104',
  userNoConfirm: '106',
  otpError: '111',
  loginWithOTP: '122',
  accountInactiveNoPass: '130',
  accountActiveNoPass: '131',
  accountInactiveHasPass: '132',
  accountActiveHasPass: '135',
  accountNotActive: '143',
  accountNotPass: '200',
  loginManyTenant: '201',
  emailOrPhoneNumberNotActive: '202',
  noAccount: '204',
} as const;

const texts: Record<string, TextKey> = {
  [LoginResultCode.userNameInvalid]: 'userNameInvalid_desc',
  [LoginResultCode.loginFail]: 'loginFail_desc',
  [LoginResultCode.noActive]: 'noActive_desc',
  [LoginResultCode.userNoConfirm]: 'userNoConfirm_desc',
  [LoginResultCode.otpError]: 'otpError_desc',
  [LoginResultCode.loginWithOTP]: 'loginWithOTP_desc',
  [LoginResultCode.accountInactiveNoPass]: 'accountInactiveNoPass_desc',
  [LoginResultCode.accountActiveNoPass]: 'accountActiveNoPass_desc',
  [LoginResultCode.accountInactiveHasPass]: 'accountInactiveHasPass_desc',
  [LoginResultCode.accountActiveHasPass]: 'accountActiveHasPass_desc',
  [LoginResultCode.accountNotPass]: 'accountNotPass_desc',
  [LoginResultCode.emailOrPhoneNumberNotActive]: 'emailOrPhoneNumberNotActive_desc',
  [LoginResultCode.noAccount]: 'no_account_desc',
};

/** How the service explains a refusal; empty for every other failure. */
export function refusalOf(error: unknown): Partial<ApiResponse> {
  return (error instanceof ServiceError && error.response) || {};
}

/** The service's own words about a refusal, else those of its code. */
export function refusalText(error: unknown): string {
  const { Error: code = '', Message } = refusalOf(error);
  return Message || t(texts[code] ?? 'Có lỗi xảy ra, vui lòng thử lại');
}

/** The same, and for any other failure what the service has told of it. */
export function failureText(error: unknown): string {
  if (isUnclear(error)) return t('Có lỗi xảy ra, chưa rõ đã ghi nhận hay chưa');
  const isUnexplained = error instanceof ServiceError && !error.response;
  return isUnexplained ? error.message : refusalText(error);
}
