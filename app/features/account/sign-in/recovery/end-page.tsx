/*
 * Takes the new password twice and sets it with the proof from the verified code. `NewPassword`
 * holds both texts and decides whether the form may be submitted; `save` then sends the reset and
 * writes to the platform's password store. The success message and the return to the login page
 * come only after both have gone through.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { Attempt } from '#service/attempt.ts';
import { accountTask } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { findPassword } from '../password-sign-in';
import { NewPassword } from '../steps/new-password';
import { NewPasswordForm } from '../steps/new-password-form';
import { StepPage } from '../steps/step-page';
import type { IdentityVerifyResult } from './records';
import { resetPassword } from './requests';

interface NewPasswordArgs {
  userName: string;
  verified: IdentityVerifyResult;
}

/** Sets a new password in place of the forgotten one. */
export class ConfirmNewPasswordController {
  readonly entry = new NewPassword();
  /**
   * Lives as long as the controller, so repeated saves on this page share one attempt.
   */
  readonly #attempt = new Attempt();

  constructor(
    readonly app: App,
    private readonly args: NewPasswordArgs,
  ) {}

  /**
   * An arrow function, since the page takes `save` out of the controller and passes it on bare.
   */
  readonly save = async () => {
    const { app, args } = this;
    const { userName, verified } = args;
    // Equal to the first text, as the form gets `save` only while the two match.
    const password = this.entry.repetition;
    const isSaved = await accountTask(app, async () => {
      await this.#attempt.add(
        [password],
        () => resetPassword(app.service, verified, password),
        () => findPassword(app, userName, password),
      );
      // Waits for the attempt: if that rejects, the password store is left untouched.
      await app.platform.passwords.write('', '');
      return true;
    });
    if (!isSaved) return;
    app.toasts.show('success', t('Đổi mật khẩu thành công!'));
    app.navigator.reset('/login');
  };
}

const ConfirmNewPasswordPage = observer(
  ({ controller }: { controller: ConfirmNewPasswordController }) => {
    const { app, entry, save } = controller;
    return (
      <StepPage title={t('Tạo mật khẩu mới')} onBack={app.layers.back}>
        <p>{t('Mật khẩu phải có ít nhất 8 kí tự bao gồm kí tự chữ hoa, chữ thường và chữ số.')}</p>
        <NewPasswordForm
          entry={entry}
          hint={t('Nhập mật khẩu mới')}
          repetitionHint={t('Nhập lại mật khẩu mới')}
          mismatch={entry.differs ? t('Mật khẩu không khớp') : undefined}
          submitLabel={t('Xác thực')}
          onSubmit={entry.matches ? save : undefined}
          toasts={app.toasts}
        />
      </StepPage>
    );
  },
);

export const screen = defineScreen(
  (app, args: NewPasswordArgs) => new ConfirmNewPasswordController(app, args),
  ConfirmNewPasswordPage,
);
