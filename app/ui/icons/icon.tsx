import styles from './icon.module.css';
import type { IconName } from './icons';
import drawings from './icons.svg';

interface IconProps {
  name: IconName;
  /** Width and height in pixels. */
  size?: number;
  /** What it says where no text beside it says the same. */
  label?: string;
  className?: string;
}

export function Icon({ name, size = 24, label, className = '' }: IconProps) {
  return (
    <svg
      className={`${styles.icon} ${className}`}
      width={size}
      height={size}
      role={label ? 'img' : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      <use href={`${drawings}#${name}`} />
    </svg>
  );
}
