/*
 * Wraps `TextField` as a password input with a button that shows or hides the text. With
 * `showRules`, `PasswordChecks` stands beneath it until `isStrongPassword` holds for the value.
 * The caller owns the text, and only the visibility is kept here.
 */
import { useState } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import { PasswordChecks } from './password-checks';
import styles from './password-field.module.css';
import { isStrongPassword } from './password-rules';
import { TextField, type TextFieldProps } from './text-field';

interface PasswordFieldProps extends Omit<TextFieldProps, 'type' | 'end'> {
  /** Shows the rules for a new password until it keeps them all. */
  showRules?: boolean;
}

/**
 * An empty value makes `end` an empty string, not undefined, so `TextField` doesn't put its own
 * clear button there.
 */
export function PasswordField({ showRules = false, ...field }: PasswordFieldProps) {
  // Outlives an emptied field: the button goes, but text typed afterwards is still shown.
  const [visible, setVisible] = useState(false);
  return (
    <div className={styles.field}>
      <TextField
        autoComplete={showRules ? 'new-password' : 'current-password'}
        enterKeyHint="done"
        {...field}
        type={visible ? 'text' : 'password'}
        end={
          field.value && (
            <IconButton
              icon={visible ? 'ic_show_pass' : 'ic_hide_pass'}
              label={t('Hiện mật khẩu')}
              aria-pressed={visible}
              onClick={() => setVisible(!visible)}
            />
          )
        }
      />
      {showRules && !isStrongPassword(field.value) && (
        <div className={styles.rules}>
          <p>{t('Mật khẩu cần bao gồm:')}</p>
          <PasswordChecks password={field.value} />
        </div>
      )}
    </div>
  );
}
