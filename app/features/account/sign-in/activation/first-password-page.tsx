/*
 * Lets the user choose the first password of an account and hands it to the page that asks for the
 * one-time code. `NewPassword` holds both inputs and judges them, the form shows its verdict, and
 * the controller packs the result into a request. Nothing is sent to the service from here.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import type { PasswordChangeRequest } from '../records';
import { NewPassword } from '../steps/new-password';
import { NewPasswordForm } from '../steps/new-password-form';
import { StepPage } from '../steps/step-page';

/** The first password of an account; a one-time code follows and makes it valid. */
type FirstPasswordArgs = Pick<PasswordChangeRequest, 'UserName' | 'CheckAccountCode'>;

class FirstChangePasswordController {
  readonly entry = new NewPassword();

  constructor(
    readonly app: App,
    private readonly args: FirstPasswordArgs,
  ) {}

  /**
   * An arrow property, since the page takes `confirm` out of the controller and calls it without
   * it. It checks nothing itself: the form gets it only while the password is strong and both
   * inputs match.
   */
  readonly confirm = () => {
    const { app, args, entry } = this;
    app.analytics.log('Khác', 'Đăng nhập', 'Tạo mật khẩu');
    // `Code` is null until the next page fills in what the user types there.
    const request: PasswordChangeRequest = {
      ...args,
      Code: null,
      Password: entry.text,
      ConfirmPassword: entry.repetition,
    };
    // Takes this page's place, so going back from the code page doesn't lead to the password form.
    app.navigator.replace('/confirmOtpSecurityUpgrade', request);
  };
}

const FirstChangePasswordPage = observer(
  ({ controller }: { controller: FirstChangePasswordController }) => {
    const { app, entry, confirm } = controller;
    return (
      <StepPage onBack={app.layers.back}>
        <NewPasswordForm
          entry={entry}
          hint={t('Tạo mật khẩu')}
          repetitionHint={t('Nhập xác nhận mật khẩu')}
          mismatch={
            entry.isStrong && entry.differs ? t('first_change_password_not_match') : undefined
          }
          submitLabel={t('Xác nhận')}
          onSubmit={entry.isStrong && entry.matches ? confirm : undefined}
          toasts={app.toasts}
        />
      </StepPage>
    );
  },
);

export const screen = defineScreen(
  (app, args: FirstPasswordArgs) => new FirstChangePasswordController(app, args),
  FirstChangePasswordPage,
);
