import type { ReactNode } from 'react';
import styles from './sheet-form.module.css';

interface SheetFormProps {
  /** Buttons side by side; a `block` one has a line of its own. */
  answers: ReactNode;
  children: ReactNode;
}

/** The fields of a sheet, which scroll above its answers: those stay in sight, also with the keyboard. */
export function SheetForm({ answers, children }: SheetFormProps) {
  return (
    <div className={styles.form}>
      <div className={styles.fields} data-fields>
        {children}
      </div>
      <div className={styles.answers}>{answers}</div>
    </div>
  );
}
