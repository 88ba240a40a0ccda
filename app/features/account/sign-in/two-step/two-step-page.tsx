/*
 * Finishes a sign-in that needs a second step. At first the page asks for a code from an
 * authenticator app; `chooseWay` opens the page with the other ways and takes over the one it
 * closes with. `submit` sends the code along with the token from the refused sign-in, and a good
 * answer completes the session. `expectCode` follows a newly chosen way or a resend: it empties
 * the row and sets `sentAt`, the key of the entry field, so that the field starts afresh.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { refusalText } from '#session/login-result-code.ts';
import { accountTask, completeSignIn, requestSession } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Switch } from '#ui/fields/check-box.tsx';
import { ResendCountdown } from '#ui/fields/resend-countdown.tsx';
import type { TokenDataResult } from '../records';
import { requestCode } from '../request-code';
import { fetchOtherWays } from '../requests';
import { CodeEntry } from '../steps/code-entry';
import { SentTo } from '../steps/sent-to';
import { StepPage } from '../steps/step-page';
import { type NoticeText, WayType } from './code-ways';
import css from './two-step-page.module.css';

/** Asks for a one-time code after the password. */
class TwoStepController {
  code = '';
  rememberDevice = true;
  /** How the user wants to get the code; until she says so, from her authenticator app. */
  way: NoticeText | undefined = undefined;
  sentAt: number | undefined = undefined;

  constructor(
    readonly app: App,
    private readonly args: TokenDataResult,
  ) {
    // The code sender holds on to `submit` across renders, and the page passes the other handlers
    // on bare, so they must be bound.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  changeCode(code: string) {
    this.code = code;
  }

  changeRememberDevice(remember: boolean) {
    this.rememberDevice = remember;
  }

  async submit(code: string) {
    const { app, args, way, rememberDevice } = this;
    // The user's own choice wins; before one, the default that came with the refusal decides. If
    // that is missing too, null goes out rather than false.
    const isFromApp = way
      ? way.type === WayType.authenticator
      : args.Data?.Default?.AppAuthenticator;
    const request = {
      Code: code,
      UseAppAuthenticator: isFromApp ?? null,
      Remember: rememberDevice,
      Token: args.Token ?? null,
      DeviceType: 1,
      DeviceID: app.deviceId,
    };
    // Both steps run inside the task, so a failure while completing the sign-in is handled in the
    // same place as a refused code, and true comes only after both.
    const signIn = async () => {
      const login = await requestSession(app.service, 'accounts/loginwithotp', request);
      await completeSignIn(app, login);
      return true;
    };
    return (await accountTask(app, signIn, refusalText)) ?? false;
  }

  async chooseWay() {
    const { app, args } = this;
    const userName = args.Data?.User?.Username ?? '';
    const ways = await accountTask(app, () => fetchOtherWays(app.service, userName));
    if (!ways) return;
    // Closes with a way only once its code has gone out.
    const way = await app.navigator.open('/chooseReceiveCode', ways);
    // Closed without a choice: the old way, the typed code and the countdown stay.
    if (!way) return;
    this.way = way;
    this.expectCode();
  }

  async resend() {
    const address = this.way?.SubTitle ?? '';
    // The page offers a resend only for email and phone, so the address is that of the chosen way.
    // A failed request leaves `sentAt` and the code typed so far unchanged.
    if (await requestCode(this.app, address, 'twoFactorAuthen')) this.expectCode();
  }

  private expectCode() {
    this.code = '';
    this.sentAt = Date.now();
  }
}

const TwoStepPage = observer(({ controller }: { controller: TwoStepController }) => {
  const { app, code, way, sentAt, rememberDevice } = controller;
  // False as well after the app is chosen by hand: `sentAt` is set then too, but no countdown
  // shows.
  const wasSent = way !== undefined && way.type !== WayType.authenticator;
  return (
    <StepPage title={t('Xác thực 2 bước')} onBack={app.layers.back}>
      <CodeEntry
        key={sentAt}
        prompt={
          wasSent ? (
            <SentTo phone={way.type === WayType.phone} address={way.SubTitle} />
          ) : (
            t('Vui lòng nhập mã xác thực từ ứng dụng xác thực của bạn để tiếp tục đăng nhập')
          )
        }
        length={6}
        code={code}
        onChange={controller.changeCode}
        send={controller.submit}
      />
      <Button look="text" onClick={controller.chooseWay}>
        {t('Thử cách khác')}
      </Button>
      {wasSent && <ResendCountdown sentAt={sentAt} onResend={controller.resend} />}
      <div className={css.device}>
        <Switch checked={rememberDevice} onChange={controller.changeRememberDevice}>
          {t('Không hỏi lại trên thiết bị này')}
        </Switch>
      </div>
    </StepPage>
  );
});

export const screen = defineScreen(
  (app, args: TokenDataResult) => new TwoStepController(app, args),
  TwoStepPage,
);
