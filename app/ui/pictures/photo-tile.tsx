import { Icon } from '../icons/icon';
import type { Photo } from './photo-address';
import styles from './photo-tile.module.css';
import { Picture } from './picture';

/** The grid in which tiles stand, three in a row. */
export const photoTiles = styles.tiles;

interface PhotoTileProps {
  of: string;
  photo: Photo | undefined;
  onOpen: () => void;
  onRemove: () => void;
}

/** A photo that belongs to a form and can be taken out of it again. */
export function PhotoTile({ of, photo, onOpen, onRemove }: PhotoTileProps) {
  return (
    <div className={styles.tile}>
      <button type="button" className={styles.photo} onClick={onOpen}>
        <Picture photo={photo} alt={`Ảnh đã chọn ${of}`} />
      </button>
      <button
        type="button"
        className={styles.remove}
        aria-label={`Xóa ảnh ${of}`}
        onClick={onRemove}
      >
        <Icon name="ic_remove_image_list" size={16} />
      </button>
    </div>
  );
}
