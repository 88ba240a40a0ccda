import type { ComponentProps } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './choice-button.module.css';

interface ChoiceButtonProps extends Omit<ComponentProps<'button'>, 'className'> {
  icon?: IconName;
}

/** Shows what is chosen, such as a class, and opens the choice. */
export function ChoiceButton({ icon = 'ic_arrow_down', children, ...button }: ChoiceButtonProps) {
  return (
    <button type="button" {...button} className={styles.box}>
      <span className={styles.current}>{children}</span>
      <Icon name={icon} />
    </button>
  );
}
