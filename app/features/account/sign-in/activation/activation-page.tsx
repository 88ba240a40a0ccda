/*
 * Sends a one-time code, takes what the user types and activates the account with it and the
 * password from the arguments, then goes on into the app. The controller holds the code, whether
 * it was refused and when it was sent, and the page renders from these. A refused code keeps the
 * user here with a message; other errors are passed on to `accountTask`.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { Attempt } from '#service/attempt.ts';
import { LoginResultCode, refusalOf } from '#session/login-result-code.ts';
import { accountTask, completeSignIn, rememberAccount, requestSession } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { ResendCountdown } from '#ui/fields/resend-countdown.tsx';
import { findPassword } from '../password-sign-in';
import type { PasswordChangeRequest } from '../records';
import { requestCode } from '../request-code';
import { CodeEntry } from '../steps/code-entry';
import { StepPage } from '../steps/step-page';
import css from './activation-page.module.css';

const LENGTH = 6;

/** Activates an account with its first password and a one-time code, and signs in. */
export class ConfirmOtpSecurityUpgradeController {
  code = '';
  codeRejected = false;
  /**
   * Undefined until a code has been requested with success. It picks the wording of the prompt,
   * feeds the countdown and, as the key of the code entry, gives each new code a fresh one.
   */
  sentAt: number | undefined = undefined;
  /**
   * Kept for the life of the page, so a second tap can build on a first one whose answer was lost.
   */
  readonly #attempt = new Attempt();

  constructor(
    readonly app: App,
    private readonly args: PasswordChangeRequest,
  ) {
    // `autoBind` is what lets the page hand over `changeCode`, `sendCode` and `activate` as bare
    // callbacks.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get loginName() {
    return maskLoginName(this.args.UserName);
  }

  get isComplete() {
    return this.code.length === LENGTH;
  }

  /**
   * Typing also takes away the message about the refused code.
   */
  changeCode(code: string) {
    this.code = code;
    this.codeRejected = false;
  }

  start() {
    return this.sendCode();
  }

  async sendCode() {
    const { app, args } = this;
    const purpose = 'ContextSendOTPParamEnum.confirmAccount';
    // When the request fails, the typed code and the running countdown stay as they were.
    if (!(await requestCode(app, args.UserName, purpose))) return;
    this.changeCode('');
    this.sentAt = Date.now();
  }

  activate() {
    const { app, args, code } = this;
    const { UserName: userName, Password: password } = args;
    app.analytics.log('Khác', 'Đăng nhập', 'Kích hoạt');
    // Hands back the way on instead of taking it, so that `activate` can do its own steps in
    // between.
    const send = async () => {
      const request: PasswordChangeRequest = { ...args, Code: code };
      const login = await requestSession(app.service, 'accounts/active', request, {
        lasting: true,
      });
      return () => completeSignIn(app, login);
    };
    // Signing in with the new password shows whether an activation with a lost answer was carried
    // out after all.
    const find = () => findPassword(app, userName, password);
    return accountTask(app, async () => {
      try {
        // The order matters from here: the pages are closed before `goOn`, which may open the
        // question for a code or a school. The other way round, `backToFirst` would close that
        // page again.
        const goOn = await this.#attempt.add([password], send, find);
        await rememberAccount(app, userName, password);
        app.toasts.show('success', t('active_account_success_toast', { userName }));
        app.navigator.backToFirst();
        await goOn();
      } catch (error) {
        // A wrong code is the one refusal that the user can mend here.
        if (refusalOf(error).Error !== LoginResultCode.otpError) throw error;
        this.codeRejected = true;
      }
    });
  }
}

/** Enough of a user name to know it again, not enough to read it over a shoulder. */
export function maskLoginName(name: string): string {
  const at = name.indexOf('@');
  if (at < 0) return name.length < 4 ? name : name.slice(-4).padStart(name.length, '*');
  return name.slice(0, Math.min(3, at)).padEnd(at, '*') + name.slice(at);
}

const ConfirmOtpSecurityUpgradePage = observer(
  ({ controller }: { controller: ConfirmOtpSecurityUpgradeController }) => {
    const { app, code, codeRejected, sentAt } = controller;
    return (
      <StepPage onBack={app.layers.back}>
        <CodeEntry
          key={sentAt}
          prompt={
            <>
              {t(sentAt ? 'Nhập mã OTP đã được gửi về email của bạn' : 'Nhập mã OTP')}{' '}
              <span className={css.name}>{controller.loginName}</span>
            </>
          }
          length={LENGTH}
          code={code}
          onChange={controller.changeCode}
          isSent={codeRejected}
        />
        {codeRejected && (
          <p className={css.rejected} role="alert">
            {t('Mã xác thực không đúng vui lòng nhập lại')}
          </p>
        )}
        <ResendCountdown sentAt={sentAt} onResend={controller.sendCode} expiry />
        <Button size="large" block disabled={!controller.isComplete} onClick={controller.activate}>
          {t('Gửi')}
        </Button>
      </StepPage>
    );
  },
);

export const screen = defineScreen(
  (app, args: PasswordChangeRequest) => new ConfirmOtpSecurityUpgradeController(app, args),
  ConfirmOtpSecurityUpgradePage,
);
