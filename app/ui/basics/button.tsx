import type { ComponentProps } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './button.module.css';
import { Ring } from './spinner';

interface ButtonProps extends ComponentProps<'button'> {
  /** `primary` confirms, `secondary` cancels, `tint` and `text` are for lesser actions. */
  look?: 'primary' | 'secondary' | 'outline' | 'tint' | 'grey' | 'text' | 'danger';
  size?: 'small' | 'normal' | 'large';
  icon?: IconName;
  iconAfter?: IconName;
  /** Takes the whole width. */
  block?: boolean;
  /** Shows that its work runs, and takes no taps meanwhile. */
  busy?: boolean;
}

export function Button({
  look = 'primary',
  size = 'normal',
  icon,
  iconAfter,
  block = false,
  busy = false,
  disabled = false,
  className = '',
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      className={`${styles.button} ${styles[look]} ${styles[size] ?? ''} ${className}`}
      data-block={block || undefined}
      data-look={look}
      disabled={disabled || busy}
      aria-busy={busy || undefined}
    >
      {busy ? <Ring /> : icon && <Icon name={icon} />}
      <span className={styles.label}>{children}</span>
      {iconAfter && <Icon name={iconAfter} />}
    </button>
  );
}
