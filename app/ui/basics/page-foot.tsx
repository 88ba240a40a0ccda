import type { ReactNode } from 'react';
import styles from './page-foot.module.css';

/** What is done with all that a page shows. It stays in sight below it. */
export function PageFoot({ children }: { children: ReactNode }) {
  return <footer className={styles.foot}>{children}</footer>;
}
