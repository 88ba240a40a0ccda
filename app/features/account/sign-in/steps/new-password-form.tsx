/*
 * Draws the two password fields and the button that submits them. The texts live in `entry`; the
 * caller decides through `onSubmit` whether they are complete, and its absence disables the button
 * and, once a repetition is typed, brings up an error.
 */
import { observer } from 'mobx-react-lite';
import { Button } from '#ui/basics/button.tsx';
import { PasswordField } from '#ui/fields/password-field.tsx';
import type { Toasts } from '#ui/overlays/toasts.tsx';
import type { NewPassword } from './new-password';
import css from './new-password-form.module.css';

interface NewPasswordFormProps {
  entry: NewPassword;
  hint: string;
  repetitionHint: string;
  /** What is wrong with the repetition. */
  mismatch: string | undefined;
  submitLabel: string;
  onSubmit: (() => void) | undefined;
  toasts: Toasts;
}

/**
 * Shown as a toast and as the error of the repetition; a mismatch, when given, takes precedence
 * there.
 */
const TOO_WEAK = 'Mật khẩu chưa đủ độ xác thực';

/** Asks for a new password twice. Without `onSubmit` it is not complete yet. */
export const NewPasswordForm = observer((props: NewPasswordFormProps) => {
  const { entry, toasts, onSubmit } = props;
  return (
    <form
      className={css.form}
      onSubmit={(event) => {
        event.preventDefault();
        onSubmit?.();
      }}
    >
      <PasswordField
        placeholder={props.hint}
        showRules
        value={entry.text}
        onChange={entry.change}
        onKeyDown={(event) => {
          // Enter on a weak password is stopped before it submits the form, and a toast says why;
          // on a strong one it goes on as usual.
          if (event.key !== 'Enter' || entry.isStrong) return;
          event.preventDefault();
          toasts.show('error', TOO_WEAK);
        }}
      />
      <PasswordField
        placeholder={props.repetitionHint}
        autoComplete="new-password"
        error={props.mismatch ?? (entry.repetition && !onSubmit ? TOO_WEAK : undefined)}
        value={entry.repetition}
        onChange={entry.changeRepetition}
      />
      <Button type="submit" size="large" block disabled={!onSubmit}>
        {props.submitLabel}
      </Button>
    </form>
  );
});
