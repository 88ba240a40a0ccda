/*
 * Renders the sign-in form from the controller and passes input and taps back to it. The password
 * field appears once `passwordStep` is true, and the same submit button serves both steps. An
 * error about the user name stands below its field. The link for a forgotten password is a plain
 * button, so it doesn't submit the form.
 */
import { observer } from 'mobx-react-lite';
import { type FormEvent, useLayoutEffect } from 'react';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { PasswordField } from '#ui/fields/password-field.tsx';
import { TextField } from '#ui/fields/text-field.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { LoginController } from './login-controller';
import css from './login-page.module.css';

const LoginPage = observer(({ controller }: { controller: LoginController }) => {
  // The step can be open from the start with a remembered password. The field takes the focus only
  // after a check of the name, when the user is about to type.
  const { app, passwordStep } = controller;
  // Runs when the step opens and before the browser paints, so the moved buttons are dealt with
  // before they are seen.
  useLayoutEffect(() => {
    // The new field has pushed something else under a thumb that may still be tapping.
    if (passwordStep) app.layers.top?.appear();
  }, [app, passwordStep]);

  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Enter in a field comes through here as well as the button. The controller decides which step
    // is due and handles an empty name, since `noValidate` switches off the browser's own checks.
    void controller.submit();
  };
  return (
    <div className={css.page}>
      <Illustration name="ic_christmas_decorator_bg" className={css.garland} />
      <form className={css.form} noValidate onSubmit={submit}>
        <Illustration name="ic_christmas_logo" className={css.logo} />
        <TextField
          label={t('Tên đăng nhập')}
          placeholder={t('Nhập số điện thoại, email')}
          icon="ic_profile"
          inputMode="email"
          autoComplete="username"
          autoCapitalize="none"
          autoCorrect="off"
          spellCheck={false}
          enterKeyHint="next"
          required
          value={controller.userName}
          onChange={controller.changeUserName}
          error={controller.loginErrorText || undefined}
        />
        {passwordStep && (
          <PasswordField
            label={t('Mật khẩu')}
            placeholder={t('Nhập mật khẩu')}
            icon="ic_login_lock"
            autoFocus={controller.accountChecked}
            value={controller.password}
            onChange={controller.changePassword}
          />
        )}
        <button type="button" className={css.forgotten} onClick={controller.recoverPassword}>
          {t('Quên mật khẩu?')}
        </button>
        <Button type="submit" size="large" block>
          {t('Đăng nhập')}
        </Button>
      </form>
      <footer className={css.footer}>
        <Illustration name="ic_christmas_foreground" className={css.snow} />
        <Illustration name="ic_login_badge" />
        <p>{controller.copyright}</p>
      </footer>
    </div>
  );
});

/**
 * Each opening gets a controller of its own, which reads the last user name afresh.
 */
export const screen = defineScreen((app) => new LoginController(app), LoginPage);
