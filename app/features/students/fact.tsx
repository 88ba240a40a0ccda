import type { ReactNode } from 'react';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './fact.module.css';

interface FactProps {
  icon: IconName;
  label?: string | undefined;
  children: ReactNode;
}

/** One thing that is known of a person, on a line of its own. */
export function Fact({ icon, label, children }: FactProps) {
  return (
    <p className={styles.fact}>
      <Icon name={icon} size={20} />
      {label && <span className={styles.label}>{label}</span>}
      <span className={styles.value}>{children}</span>
    </p>
  );
}
