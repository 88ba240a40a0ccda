import type { ComponentProps, ReactNode } from 'react';
import { Card } from '../basics/card';
import { Icon } from '../icons/icon';
import { ChildHeader } from '../pictures/child-header';
import styles from './child-row.module.css';

const marks = {
  check: ['ic_checked', 'ic_checked'],
  checkbox: ['ic_checkbox_unselected', 'ic_checkbox_selected'],
  radio: ['ic_radio_empty', 'ic_radio'],
  arrow: ['ic_arrow', 'ic_arrow'],
} as const;

interface ChildRowProps extends ComponentProps<typeof ChildHeader> {
  onClick?: () => void;
  mark?: keyof typeof marks;
  selected?: boolean;
  /** Stands under the texts. */
  below?: ReactNode;
  /** Stands before the mark: an amount, a state, or buttons where the row itself takes no tap. */
  children?: ReactNode;
}

/** The one row of a child, on a card. */
export function ChildRow({ onClick, mark, selected, below, children, ...child }: ChildRowProps) {
  const role = mark === 'checkbox' || mark === 'radio' ? mark : undefined;
  return (
    <Card {...(onClick && { onClick })} role={role} ticked={!!selected} className={styles.row}>
      <ChildHeader {...child}>{below}</ChildHeader>
      {children}
      {mark && <Icon name={marks[mark][selected ? 1 : 0]} className={styles.mark} />}
    </Card>
  );
}
