import type { ReactNode } from 'react';
import styles from './collapsible-panel.module.css';

interface CollapsiblePanelProps {
  open: boolean;
  /** Holds what opens it, where anything does. */
  header: ReactNode;
  children: ReactNode;
}

/** One of a list of panels. An open one keeps its distance from those beside it. */
export function CollapsiblePanel({ open, header, children }: CollapsiblePanelProps) {
  return (
    <section className={styles.panel} data-open={open || undefined}>
      <div className={styles.header}>{header}</div>
      <div className={styles.body} inert={!open}>
        <div>{children}</div>
      </div>
    </section>
  );
}
