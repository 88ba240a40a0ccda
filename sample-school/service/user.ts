import { type Account, ONE_TIME_CODE } from '../account/accounts';
import { guid } from '../data/chance';

const CODE_LIFETIME = 5 * 60 * 1000;

/** An account as it is now: with the password, agreements and devices of its user. */
export class User {
  readonly id: string;
  password: string;
  readonly agreements = new Set<string>();
  /** Devices on which no second step is asked for. */
  readonly devices = new Set<string>();
  #codeSent: Date | undefined;

  constructor(readonly account: Account) {
    this.id = guid('user', account.userName);
    this.password = account.password;
  }

  sendCode(now: Date) {
    this.#codeSent = now;
  }

  /** What is wrong with a code that was sent, as a text for the user. */
  faultOfCode(code: string | null, now: Date, length = ONE_TIME_CODE.length): string | undefined {
    if (code !== ONE_TIME_CODE.slice(0, length)) return 'Mã xác thực không đúng';
    const isFresh = this.#codeSent && now.getTime() - this.#codeSent.getTime() < CODE_LIFETIME;
    return isFresh ? undefined : 'Mã xác thực đã hết hạn';
  }

  /** Sets a new password, or says what is wrong with it. */
  changePassword(password: string | null, confirmation: string | null): string | undefined {
    if (password !== confirmation) return 'Mật khẩu không khớp';
    if (!/^(?=.*[A-Z])(?=.*[a-z])(?=.*[0-9]).{8,}$/.test(password ?? '')) {
      return 'Mật khẩu chưa đủ độ xác thực';
    }
    this.password = password ?? '';
    return undefined;
  }
}
