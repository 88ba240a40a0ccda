/*
 * Runs the step of password recovery where the code is typed in. The controller starts from the
 * reply that opened the page; `CodeEntry` hands a whole code to `submit`, and a verified one opens
 * the page for the new password with the user name and the proof. A resend, or the switch to the
 * phone, replaces `sent`, so the next check and the address shown both come from the newest reply.
 * `sentAt` changes with it and, as the key of the entry field, makes that start afresh.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { accountTask } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { ResendCountdown } from '#ui/fields/resend-countdown.tsx';
import { CodeEntry } from '../steps/code-entry';
import { SentTo } from '../steps/sent-to';
import { StepPage } from '../steps/step-page';
import type { ForgotPasswordResult } from './records';
import { RecoveryWay, sendRecoveryCode, verifyRecoveryCode } from './requests';

interface RecoveryCodeArgs {
  userName: string;
  sent: ForgotPasswordResult;
}

/** Takes the one-time code that proves who has forgotten the password. */
class ConfirmOTPPasswordTeacherController {
  code = '';
  /** Where the last code went. */
  sent: ForgotPasswordResult;
  sentAt = Date.now();
  otherWayOffered = true;

  constructor(
    readonly app: App,
    private readonly args: RecoveryCodeArgs,
  ) {
    this.sent = args.sent;
    // `CodeEntry` keeps the first `send` it gets, and the buttons take bare methods, so these must
    // stay bound to the controller.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  changeCode(code: string) {
    this.code = code;
  }

  /**
   * Resolves to true for a verified code, which makes the code sender drop whatever was waiting.
   * The row is emptied after a wrong code as well, but only if it still shows what was sent: with
   * 1234 on its way and 1235 typed since, 1235 stays.
   */
  async submit(code: string) {
    const { app, args, sent } = this;
    const verified = await accountTask(app, () =>
      verifyRecoveryCode(app.service, sent.TransactionID, code),
    );
    const { userName } = args;
    if (verified) void app.navigator.open('/confirmNewPassword', { userName, verified });
    // After going back, too, it can be typed again.
    if (this.code === code) this.code = '';
    return verified !== undefined;
  }

  resend() {
    const { email, phone } = RecoveryWay;
    return this.sendCode(this.sent.SendMethod === email ? email : phone);
  }

  async tryOtherWay() {
    if (await this.sendCode(RecoveryWay.phone)) this.otherWayOffered = false;
  }

  private async sendCode(way: number) {
    const { app, sent } = this;
    const sentNow = await accountTask(app, () =>
      sendRecoveryCode(app.service, sent.TransactionID, way),
    );
    // On failure the old transaction, the typed code and the countdown stay as they were.
    if (!sentNow) return false;
    this.sent = sentNow;
    this.code = '';
    this.sentAt = Date.now();
    return true;
  }
}

/** Where the service says that it has sent the code. */
export function codeAddress({ ForgotTavoid, SendMethod, Phone, Email }: ForgotPasswordResult) {
  const { SendMethod: way, User } = ForgotTavoid ?? {};
  if (way === 'Email') return { phone: false, address: User?.Email };
  if (way === 'PhoneNumber') return { phone: true, address: User?.PhoneNumber };
  // Reached when neither known way was named. An account with `ForgotTavoid` then counts as phone
  // whatever the outer `SendMethod` says; for others 1 means phone, and 0 or nothing means email.
  const phone = !!ForgotTavoid || SendMethod === RecoveryWay.phone;
  return { phone, address: phone ? Phone : Email };
}

const ConfirmOTPPasswordTeacherPage = observer(
  ({ controller }: { controller: ConfirmOTPPasswordTeacherController }) => {
    const { app, sent } = controller;
    return (
      <StepPage title={t('Xác thực')} onBack={app.layers.back}>
        <CodeEntry
          key={controller.sentAt}
          prompt={<SentTo {...codeAddress(sent)} />}
          length={sent.ForgotTavoid ? 6 : 4}
          code={controller.code}
          onChange={controller.changeCode}
          send={controller.submit}
        />
        <ResendCountdown sentAt={controller.sentAt} onResend={controller.resend} />
        {sent.ForgotTavoid && controller.otherWayOffered && (
          <Button look="text" onClick={controller.tryOtherWay}>
            {t('Thử cách khác')}
          </Button>
        )}
      </StepPage>
    );
  },
);

export const screen = defineScreen(
  (app, args: RecoveryCodeArgs) => new ConfirmOTPPasswordTeacherController(app, args),
  ConfirmOTPPasswordTeacherPage,
);
