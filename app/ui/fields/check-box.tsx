import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';
import styles from './check-box.module.css';

interface CheckBoxProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** Names the box, and is part of the tap target. */
  children: ReactNode;
}

export function CheckBox({ checked, onChange, children }: CheckBoxProps) {
  return (
    <label className={styles.line}>
      <input
        type="checkbox"
        className={styles.input}
        checked={checked}
        onChange={() => onChange(!checked)}
      />
      <Icon name={checked ? 'ic_checkbox_selected' : 'ic_checkbox_unselected'} />
      {children}
    </label>
  );
}

/** The same choice as a switch, at the end of its text. */
export function Switch({ checked, onChange, children }: CheckBoxProps) {
  return (
    <label className={styles.line}>
      <span className={styles.text}>{children}</span>
      <input
        type="checkbox"
        role="switch"
        aria-checked={checked}
        className={styles.switch}
        checked={checked}
        onChange={() => onChange(!checked)}
      />
    </label>
  );
}
