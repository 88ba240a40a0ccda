/*
 * Wraps a person's picture and an edit badge in one button, so a tap on either calls `onClick`.
 * The caller decides what follows; without a size, the default of `Avatar` holds.
 */
import { Icon } from '../icons/icon';
import { Avatar } from './avatar';
import styles from './avatar-button.module.css';
import type { Photo } from './photo-address';

interface AvatarButtonProps {
  photo: Photo | undefined;
  size?: number;
  onClick: () => void;
}

/** The picture of a person, which a tap changes. */
export function AvatarButton({ photo, size, onClick }: AvatarButtonProps) {
  return (
    <button
      type="button"
      className={styles.picture}
      aria-label="Đổi ảnh đại diện"
      onClick={onClick}
    >
      <Avatar photo={photo} size={size} />
      <Icon name="ic_edit_avatar" size={14} className={styles.badge} />
    </button>
  );
}
