/*
 * Runs the password through `passwordRules` on each render and draws one list line per rule, so
 * the ticks follow the typing without any state of their own. The labels have the same keys as the
 * rules.
 */
import { t } from '#text/translate.ts';
import { Icon } from '../icons/icon';
import styles from './password-checks.module.css';
import { passwordRules } from './password-rules';

interface PasswordChecksProps {
  password: string;
  /**
   * Replaces the three wordings together; a caller can't give just one of them.
   */
  labels?: Record<keyof ReturnType<typeof passwordRules>, string>;
}

/** Which rules a new password keeps already. */
export function PasswordChecks({
  password,
  labels = {
    length: t('Tối thiểu 8 ký tự'),
    letterCase: t('Có cả chữ hoa và chữ thường'),
    digit: t('Có ít nhất một số'),
  },
}: PasswordChecksProps) {
  const { length, letterCase, digit } = passwordRules(password);
  const check = (met: boolean, label: string) => (
    <li className={met ? styles.met : styles.unmet}>
      <Icon
        name={met ? 'ic_tick_green' : 'ic_close_red'}
        size={20}
        label={met ? t('Đạt') : t('Chưa đạt')}
      />
      {label}
    </li>
  );
  return (
    <ul className={styles.checks}>
      {check(length, labels.length)}
      {check(letterCase, labels.letterCase)}
      {check(digit, labels.digit)}
    </ul>
  );
}
