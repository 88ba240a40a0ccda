/*
 * Lays out a row with an icon and text, and beside them the control that the caller passes as
 * children. It has no state or handler of its own.
 */
import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './action-line.module.css';

interface ActionLineProps {
  icon: IconName;
  /**
   * Without it, only the small text stands beside the icon.
   */
  title?: string | undefined;
  text: string;
  /** What starts it. */
  children: ReactNode;
}

/** Something that is done to many at once. */
export function ActionLine({ icon, title, text, children }: ActionLineProps) {
  return (
    <div className={styles.line}>
      <div className={styles.about}>
        <Icon name={icon} />
        <p>
          {title && <strong>{title}</strong>}
          <small>{text}</small>
        </p>
      </div>
      {children}
    </div>
  );
}
