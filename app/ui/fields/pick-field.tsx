import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './pick-field.module.css';
import field from './text-field.module.css';

interface PickFieldProps {
  label: string;
  value: string;
  icon: IconName;
  /** Without it the value can't be changed. */
  onPick: (() => void) | undefined;
}

/** Looks like a text field; a tap opens what its value is chosen from. */
export function PickField({ label, value, icon, onPick }: PickFieldProps) {
  return (
    <button
      type="button"
      className={`${field.box} ${styles.field}`}
      disabled={!onPick}
      onClick={onPick}
    >
      <span className={field.label}>{label}</span>
      <span className={styles.value}>{value}</span>
      <Icon name={icon} />
    </button>
  );
}
