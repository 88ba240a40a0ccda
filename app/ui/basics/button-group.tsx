import type { ReactNode } from 'react';
import styles from './button-group.module.css';

/** Buttons of equal width, joined to one block. */
export function ButtonGroup({ children }: { children: ReactNode }) {
  return <div className={styles.group}>{children}</div>;
}
