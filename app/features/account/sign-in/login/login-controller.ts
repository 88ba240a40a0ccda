import { makeAutoObservable } from 'mobx';
import { parse } from 'valibot';
import type { App } from '#app.ts';
import { hostLogin } from '#session/host-records.ts';
import { LoginResultCode, refusalOf } from '#session/login-result-code.ts';
import type { LoginRequest } from '#session/records.ts';
import { accountTask, completeSignIn, rememberAccount, requestSession } from '#session/sign-in.ts';
import { t } from '#text/translate.ts';
import { LoginTenantsResult, TokenDataResult } from '../records';
import { checkAccount } from '../requests';
import type { TenantPickerArgs } from '../schools-page';
import { showRecoverySite } from './recovery-site';

/** Answers of the account check that ask for a new password first. */
const UNFINISHED: unknown[] = [
  LoginResultCode.noActive,
  LoginResultCode.userNoConfirm,
  LoginResultCode.accountInactiveNoPass,
  LoginResultCode.accountActiveNoPass,
  LoginResultCode.accountInactiveHasPass,
  LoginResultCode.accountNotActive,
  LoginResultCode.accountNotPass,
  LoginResultCode.emailOrPhoneNumberNotActive,
];

/** Asks for the user name first and, when the account is ready, for its password. */
export class LoginController {
  userName: string;
  password = '';
  passwordRemembered = false;
  accountChecked = false;
  /** What speaks against the user name. */
  loginErrorText = '';

  constructor(private readonly app: App) {
    this.userName = app.storage.read('cacheUsername') ?? '';
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get copyright() {
    return `© ${new Date().getFullYear()} ${this.app.platform.settings.copyright}`;
  }

  get passwordStep() {
    return this.passwordRemembered || this.accountChecked;
  }

  async start() {
    const { userName } = this;
    const password = await this.app.platform.passwords.read(userName);
    // Meanwhile the user may have begun to type.
    if (!password || userName !== this.userName || this.passwordStep) return;
    this.password = password;
    this.passwordRemembered = true;
  }

  changeUserName(text: string) {
    this.userName = text.replace(/\s/g, '');
    this.passwordRemembered = false;
    this.accountChecked = false;
    this.loginErrorText = '';
  }

  changePassword(text: string) {
    this.password = text;
  }

  submit() {
    this.app.analytics.log('Khác', 'Đăng nhập', 'Đăng nhập');
    if (!this.userName) {
      this.app.toasts.show('error', t('Thông tin không được để trống'));
      return;
    }
    return this.passwordStep ? this.logIn() : this.checkAccount();
  }

  recoverPassword() {
    this.app.analytics.log('Khác', 'Đăng nhập', 'Quên mật khẩu');
    const { recovery } = this.app.platform.settings.links;
    if (!recovery) return this.app.navigator.open('/forgotPassword', { userName: this.userName });
    return showRecoverySite(this.app, `${recovery}?&username=${encodeURIComponent(this.userName)}`);
  }

  private async checkAccount() {
    const { app, userName } = this;
    const account = await app.task(() => checkAccount(app.service, userName));
    if (!account || userName !== this.userName) return;
    const { ErrorCode = '', Message } = account;
    if (UNFINISHED.includes(ErrorCode)) {
      const request = { UserName: userName, CheckAccountCode: ErrorCode };
      void app.navigator.open('/firstChangePassword', request);
    } else if (ErrorCode === LoginResultCode.accountActiveHasPass) {
      this.askForPassword();
    } else if (ErrorCode === LoginResultCode.noAccount) {
      const kind = Number.isNaN(Number(userName)) ? t('Email') : t('Số điện thoại');
      this.loginErrorText = t('error_login_no_account', { userName: kind });
    } else {
      this.loginErrorText = Message || t('Có lỗi xảy ra, vui lòng thử lại');
    }
  }

  private askForPassword() {
    if (this.userName !== this.app.storage.read('cacheUsername')) {
      this.password = '';
      void this.app.platform.passwords.write(this.userName, '');
    }
    this.accountChecked = true;
  }

  private logIn() {
    const { app, userName, password } = this;
    const request: LoginRequest = {
      UserName: userName,
      Password: password,
      DeviceId: app.deviceId,
    };
    return accountTask(app, async () => {
      try {
        const login = await requestSession(app.service, 'accounts/login', request);
        app.host.call('ActionLogin', hostLogin(login), request);
        await rememberAccount(app, userName, password);
        await completeSignIn(app, login);
      } catch (error) {
        const openNext = nextStep(app, error);
        if (!openNext) throw error;
        await rememberAccount(app, userName, password);
        void openNext();
      }
    });
  }
}

/** Two refusals of a right password only ask for more: a code, or the school. */
function nextStep({ navigator }: App, error: unknown) {
  const { Error: code, Data } = refusalOf(error);
  if (code === LoginResultCode.loginWithOTP) {
    const args = parse(TokenDataResult, Data);
    return () => navigator.open('/confirmOTPTwoVerify', args);
  }
  if (code === LoginResultCode.loginManyTenant) {
    const { Token, Tenants } = parse(LoginTenantsResult, Data);
    const args: TenantPickerArgs = { token: Token, schools: Tenants };
    return () => navigator.open('/tenant', args);
  }
  return undefined;
}
