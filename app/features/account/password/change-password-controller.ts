/*
 * Keeps the state of the form for a new password and sends the change. The fields feed matches and
 * isComplete, and save goes no further unless the form is complete. The change runs inside
 * accountTask and through one Attempt; after it succeeds the new password is remembered, a toast
 * tells so and the page closes. On failure the page stays open with what was typed.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Attempt } from '#service/attempt.ts';
import { accountTask, rememberAccount } from '#session/sign-in.ts';
import { t } from '#text/translate.ts';
import { isStrongPassword } from '#ui/fields/password-rules.ts';
import type { Layer } from '#ui/layers.ts';
import { findPassword } from '../sign-in/password-sign-in';
import { changePassword } from './requests';

export class ChangePasswordController {
  current = '';
  password = '';
  confirmation = '';
  /** The rules for a new password show from the moment she first comes to it. */
  showsRules = false;
  isConfirming = false;
  /**
   * One for the life of the form, so that a second save can take up where an earlier one was left
   * unclear.
   */
  readonly #attempt = new Attempt();

  constructor(
    private readonly app: App,
    private readonly page: Layer<unknown>,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /**
   * Two empty fields match as well; isComplete also demands a strong password.
   */
  get matches() {
    return this.confirmation === this.password;
  }

  get isComplete() {
    return this.current !== '' && isStrongPassword(this.password) && this.matches;
  }

  setCurrent(text: string) {
    this.current = text;
  }

  setPassword(text: string) {
    this.password = text;
  }

  setConfirmation(text: string) {
    this.confirmation = text;
  }

  startPassword() {
    this.showsRules = true;
  }

  /**
   * True just while the confirmation has the focus, which is when the page reports a mismatch.
   */
  startConfirming() {
    this.isConfirming = true;
  }

  endConfirming() {
    this.isConfirming = false;
  }

  async save() {
    if (!this.isComplete) return;
    // Taken once at the start, so typing during the request cannot make the password sent differ
    // from the one remembered.
    const { app, current, password, confirmation } = this;
    const UserName = app.storage.read('cacheUsername') ?? '';
    const change = {
      OldPassword: current,
      NewPassword: password,
      ConfirmPassword: confirmation,
      UserName,
    };
    const send = async () => {
      await changePassword(app.service, change);
      return true;
    };
    // Checks by means of the new password whether a change whose answer got lost was made after
    // all.
    const find = () => findPassword(app, UserName, password);
    const isChanged = await accountTask(app, async () => {
      await this.#attempt.add([current, password], send, find);
      // Comes after the change, so a failed one leaves the remembered password alone. Without a
      // user name there is no account to remember it for.
      if (UserName) await rememberAccount(app, UserName, password);
      return true;
    });
    if (!isChanged) return;
    app.toasts.show('success', t('Đổi mật khẩu thành công'));
    this.close();
  }

  close() {
    this.page.close();
  }

  get helpAddress() {
    return this.app.platform.settings.links.identityHelp;
  }

  showHelp() {
    this.app.platform.device.openOutside(this.helpAddress);
  }

  get otherApps() {
    return this.app.platform.settings.accountApps;
  }
}
