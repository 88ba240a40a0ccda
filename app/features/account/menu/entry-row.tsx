/*
 * Draws one menu entry as a full button with icon, label and arrow, and runs the entry's action on
 * a click.
 */
import { Icon } from '#ui/icons/icon.tsx';
import type { MenuEntry } from './account-menu';
import styles from './entry-row.module.css';

export function EntryRow({ icon, label, open }: MenuEntry) {
  return (
    <button type="button" className={styles.row} onClick={open}>
      <Icon name={icon} className={styles.icon} />
      <span className={styles.label}>{label}</span>
      <Icon name="ic_arrow_right" size={20} />
    </button>
  );
}
