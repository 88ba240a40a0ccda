import { Icon } from '../icons/icon';
import { Avatar } from '../pictures/avatar';
import styles from './avatar-stack.module.css';

const ROOM = 3;

interface AvatarStackProps {
  photos: readonly string[];
  /** How many there are in all, where it is told how many of them don't show. */
  people?: number | undefined;
}

/** The first faces of a group, half over one another. */
export function AvatarStack({ photos, people }: AvatarStackProps) {
  const hidden = (people ?? photos.length) - Math.min(photos.length, ROOM);
  const shown = hidden > 0 ? photos.slice(0, ROOM) : photos;
  return (
    <span className={styles.stack}>
      {shown.map((photo, index) => (
        <Avatar key={index} photo={photo} size={32} />
      ))}
      {hidden > 0 && (
        <span className={styles.more}>
          {people === undefined ? <Icon name="ic_more_interact_parent" size={16} /> : `+${hidden}`}
        </span>
      )}
    </span>
  );
}
