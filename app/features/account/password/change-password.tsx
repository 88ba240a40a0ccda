/*
 * Draws the form for a new password and leaves its state to ChangePasswordController. Typing and
 * focus go to the controller, whose values come back through observer. Hints appear step by step:
 * the rules once the new password has been focused, the mismatch while the confirmation has the
 * focus. Submitting calls save, which reports and closes the page by itself.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { PasswordChecks } from '#ui/fields/password-checks.tsx';
import { PasswordField } from '#ui/fields/password-field.tsx';
import { isStrongPassword } from '#ui/fields/password-rules.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import styles from './change-password.module.css';
import { ChangePasswordController } from './change-password-controller';

/**
 * The handlers are passed bare, which works because the controller binds its methods. The submit
 * button is disabled until isComplete holds, and save checks the same again.
 */
const ChangePasswordPage = observer(({ controller }: { controller: ChangePasswordController }) => {
  // Read during the render, so that observer tracks them and draws the page anew when one changes.
  const { password, matches, showsRules, isConfirming, otherApps } = controller;
  // Worked out on each render but put to use only when showsRules is set; before that the field
  // has no data-state, so an untouched field is not marked bad. Once it is set, an empty field
  // counts as bad too, and so does Abc1, which is too short.
  const passwordState = isStrongPassword(password) ? 'good' : 'bad';
  // The confirmation is marked good while it has the focus, even on a mismatch, which shows
  // through error instead. The help address is resolved against document.baseURI before it is
  // displayed: a relative one becomes complete, an absolute one keeps its own host.
  return (
    <>
      <div className={styles.header}>
        <Illustration name="ic_background_appbar" className={styles.ground} />
        <AppBar title={t('Thiết lập')} onBack={controller.close} onPhoto />
      </div>
      <form
        className={styles.form}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          // The promise is dropped on purpose of the handler's type: the outcome arrives through
          // toasts and the closing page.
          void controller.save();
        }}
      >
        <PasswordField
          label={t('Mật khẩu hiện tại')}
          clearable
          enterKeyHint="next"
          value={controller.current}
          onChange={controller.setCurrent}
        />
        <div data-state={showsRules ? passwordState : undefined}>
          <PasswordField
            label={t('Mật khẩu mới')}
            clearable
            autoComplete="new-password"
            enterKeyHint="next"
            value={password}
            onChange={controller.setPassword}
            onFocus={controller.startPassword}
          />
        </div>
        {showsRules && (
          <PasswordChecks
            password={password}
            labels={{
              length: t('Có ít nhất 8 ký tự'),
              letterCase: t('Có chữ thường (a-z) và chữ in hoa (Z-A)'),
              digit: t('Có ít nhất một số (0-9)'),
            }}
          />
        )}
        <div data-state={isConfirming ? 'good' : undefined}>
          <PasswordField
            label="Xác nhận mật khẩu mới"
            clearable
            autoComplete="new-password"
            value={controller.confirmation}
            onChange={controller.setConfirmation}
            onFocus={controller.startConfirming}
            onBlur={controller.endConfirming}
            error={isConfirming && !matches ? t('Mật khẩu mới không trùng khớp') : undefined}
          />
        </div>
        <section className={styles.notice}>
          Bạn đang thay đổi mật khẩu tài khoản Tavo ID, Tài khoản này được sử dụng trong các ứng
          dụng:
          <ul>
            {otherApps.map((name) => (
              <li key={name}>{name}</li>
            ))}
          </ul>
        </section>
        <p className={styles.help}>
          Tìm hiểu thêm về Tavo ID tại:{' '}
          <button type="button" onClick={controller.showHelp}>
            {new URL(controller.helpAddress, document.baseURI).href}
          </button>
        </p>
        <Button type="submit" size="large" disabled={!controller.isComplete}>
          {t('Lưu thay đổi')}
        </Button>
      </form>
    </>
  );
});

/**
 * The screen takes no arguments, and each opened page gets a controller of its own, so typed
 * passwords do not carry over from one opening to the next.
 */
export const screen = defineScreen(
  (app, _args, page) => new ChangePasswordController(app, page),
  ChangePasswordPage,
);
