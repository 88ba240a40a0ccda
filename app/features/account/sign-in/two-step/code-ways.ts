/*
 * Turns what the service knows of a user into the list of ways offered to her, and masks phone
 * numbers for display.
 */
import type { AuthenticatorInfo } from '../records';

export const WayType = { email: 0, phone: 1, authenticator: 2 } as const;

/** A way to get a one-time code. */
export interface NoticeText {
  Title: string;
  /** The address to which the code goes. */
  SubTitle: string;
  type: (typeof WayType)[keyof typeof WayType];
}

/**
 * The app comes first, then email, then phone; a missing or empty address leaves its way out, so
 * the list may be empty.
 */
export function waysOf({ HasAuthenticator, User = {} }: AuthenticatorInfo): NoticeText[] {
  const { Email = '', PhoneNumber = '' } = User;
  const { authenticator, email, phone } = WayType;
  const ways: NoticeText[] = [];
  if (HasAuthenticator) {
    ways.push({ Title: 'Nhận từ ứng dụng xác thực', SubTitle: '', type: authenticator });
  }
  if (Email) ways.push({ Title: 'Nhận qua địa chỉ email', SubTitle: Email, type: email });
  if (PhoneNumber) {
    ways.push({ Title: 'Nhận qua số điện thoại', SubTitle: PhoneNumber, type: phone });
  }
  return ways;
}

/**
 * '0123456789' becomes '01*****789'; the five stars are fixed and do not tell the length. Up to
 * four characters stay as they are.
 */
export function maskPhoneNumber(number: string): string {
  return number.length > 4 ? `${number.slice(0, 2)}*****${number.slice(-3)}` : number;
}
