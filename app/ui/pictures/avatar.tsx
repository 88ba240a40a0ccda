import type { IllustrationName } from '../icons/illustration-names';
import styles from './avatar.module.css';
import type { Photo } from './photo-address';
import { Picture } from './picture';

interface AvatarProps {
  photo: Photo | undefined;
  /** Width and height in pixels. */
  size?: number;
  instead?: IllustrationName;
}

/** The picture of a person, whose name stands beside it. */
export function Avatar({ photo, size = 60, instead = 'ic_avatar_default' }: AvatarProps) {
  return (
    <span className={styles.avatar} style={{ width: size, height: size }}>
      <Picture photo={photo} instead={instead} />
    </span>
  );
}
