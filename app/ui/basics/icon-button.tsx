import type { ComponentProps } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './icon-button.module.css';

interface IconButtonProps extends ComponentProps<'button'> {
  icon: IconName;
  /** What it does, for those who don't see it. */
  label: string;
  /** Lies on a photo or the camera's picture. */
  onPhoto?: boolean;
}

export function IconButton({ icon, label, onPhoto, className = '', ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      className={`${styles.button} ${className}`}
      data-on-photo={onPhoto || undefined}
      aria-label={label}
    >
      <Icon name={icon} />
    </button>
  );
}
