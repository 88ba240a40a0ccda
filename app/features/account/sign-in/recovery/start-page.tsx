/*
 * Begins the recovery: asks for the user name and has a code sent. The form feeds `changeUserName`
 * as the field changes and calls `sendCode` on submit; the reply travels, with the user name, as
 * arguments to the code page. Whoever opens the page can give the name in advance.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { accountTask } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { TextField } from '#ui/fields/text-field.tsx';
import css from '../steps/new-password-form.module.css';
import { StepPage } from '../steps/step-page';
import { startRecovery } from './requests';

/** Begins to get a user back in who has forgotten the password. */
class ForgotPasswordController {
  constructor(
    readonly app: App,
    public userName: string,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  changeUserName(text: string) {
    // Spaces are dropped anywhere, not just at the ends, so '090 123' pasted in becomes '090123'.
    this.userName = text.replace(/\s/g, '');
  }

  async sendCode() {
    const { app, userName } = this;
    const sent = await accountTask(app, () => startRecovery(app.service, userName));
    // Takes the place of this page, so that going back from the code does not lead here. Without a
    // reply the page stays, with the name still in it.
    if (sent) app.navigator.replace('/confirmOTPPasswordTeacher', { userName, sent });
  }
}

const ForgotPasswordPage = observer(({ controller }: { controller: ForgotPasswordController }) => (
  <StepPage title={t('Lấy lại mật khẩu')} onBack={controller.app.layers.back}>
    <p>Vui lòng nhập đầy đủ thông tin dưới đây để khôi phục tài khoản.</p>
    <form
      className={css.form}
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself and loading a page, which would lose
        // the app's state.
        event.preventDefault();
        void controller.sendCode();
      }}
    >
      <TextField
        placeholder={t('Tên đăng nhập, sdt, email')}
        icon="ic_phone_number"
        autoComplete="username"
        autoCapitalize="none"
        enterKeyHint="next"
        required
        value={controller.userName}
        onChange={controller.changeUserName}
      />
      <Button type="submit" size="large" block>
        {t('Tiếp tục')}
      </Button>
    </form>
  </StepPage>
));

export const screen = defineScreen(
  (app, { userName = '' }: { userName?: string }) => new ForgotPasswordController(app, userName),
  ForgotPasswordPage,
);
