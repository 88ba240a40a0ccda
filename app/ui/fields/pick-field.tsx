import type { Classroom } from '#session/records.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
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

interface ClassFieldProps {
  of: Classroom;
  onPick: () => void;
}

/** Above a list, the class that it is about, for those who may choose another. */
export function ClassField({ of: { ClassName }, onPick }: ClassFieldProps) {
  const value = withClassTitle(ClassName);
  return (
    <div className={styles.class}>
      <PickField label={t('Lớp')} value={value} icon="ic_arrow_down" onPick={onPick} />
    </div>
  );
}
