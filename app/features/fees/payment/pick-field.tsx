import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './pick-field.module.css';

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
    <button type="button" className={styles.field} disabled={!onPick} onClick={onPick}>
      <span className={styles.label}>{label}</span>
      <span className={styles.value}>{value}</span>
      <Icon name={icon} />
    </button>
  );
}
