/*
 * Runs the sign-in in two steps on one page. `submit` has the service check the user name, and
 * once `passwordStep` is true it signs in instead. A password remembered on the device skips the
 * check, and a changed name leads back to the first step. Answers that come for a name no longer
 * in the field are dropped.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { LoginResultCode } from '#session/login-result-code.ts';
import { accountTask, rememberAccount } from '#session/sign-in.ts';
import { t } from '#text/translate.ts';
import { signInWith, UNFINISHED } from '../password-sign-in';
import { checkAccount } from '../requests';

/** Asks for the user name first and, when the account is ready, for its password. */
export class LoginController {
  userName: string;
  password = '';
  /**
   * Set when the password came from the device, while `accountChecked` means that the service
   * knows the account and its password. Either one opens the password step.
   */
  passwordRemembered = false;
  accountChecked = false;
  /** What speaks against the user name. */
  loginErrorText = '';

  constructor(readonly app: App) {
    this.userName = app.storage.read('cacheUsername') ?? '';
    makeAutoObservable(this, { app: false }, { autoBind: true, deep: false });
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
    // Spaces go anywhere in the text, so '0912 345 678' becomes '0912345678'.
    this.userName = text.replace(/\s/g, '');
    // Both flags fall, so the new name has to be checked. The password itself stays until
    // `askForPassword` decides about it.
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
    // Encoding keeps characters such as & or + in a name from changing the query.
    const address = `${recovery}?&username=${encodeURIComponent(this.userName)}`;
    const open = async () => {
      const { showRecoverySite } = await import('./recovery-site');
      await showRecoverySite(this.app, address);
    };
    return this.app.task(open, { key: 'recovery' });
  }

  private async checkAccount() {
    const { app, userName } = this;
    this.loginErrorText = '';
    const account = await app.task(() => checkAccount(app.service, userName));
    // The name may have been edited while the request was under way, and the answer would then be
    // shown against the wrong one.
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
    // For the account used last, a password already in the field is kept. For another one the
    // field and the stored password are emptied, so nobody else's password is offered.
    if (this.userName !== this.app.storage.read('cacheUsername')) {
      this.password = '';
      void this.app.platform.passwords.write(this.userName, '');
    }
    this.accountChecked = true;
  }

  private logIn() {
    const { app, userName, password } = this;
    return accountTask(app, async () => {
      // A failed sign-in throws here, so its password is never remembered. Remembering comes
      // before `goOn`, which may lead to a further question instead of into the app.
      const goOn = await signInWith(app, userName, password);
      await rememberAccount(app, userName, password);
      await goOn();
    });
  }
}
