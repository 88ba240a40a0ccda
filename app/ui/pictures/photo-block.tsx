import { IconButton } from '../basics/icon-button';
import type { Layers } from '../layers';
import { useMoved } from '../moved';
import type { Photo } from './photo-address';
import styles from './photo-block.module.css';
import { Picture } from './picture';
import { viewPhotos } from './viewer/view-photos';

const MOST = 4;

interface PhotoBlockProps {
  layers: Layers;
  photos: readonly (Photo | undefined)[];
  /** Puts a button on each photo that takes it out again. */
  onRemove?: (index: number) => void;
}

/**
 * The photos of a message as one square block of up to four; the last tells how many more there
 * are. A tap opens the viewer, which shows them all.
 */
export function PhotoBlock({ layers, photos, onRemove }: PhotoBlockProps) {
  // Where one goes, the next takes its place.
  const place = useMoved<HTMLDivElement>([...photos.keys()]);
  if (photos.length === 0) return null;
  const shown = photos.slice(0, MOST);
  const hidden = photos.length - MOST;
  return (
    <div ref={place} className={styles.block} data-count={shown.length}>
      {shown.map((photo, index) => (
        <div key={index} className={styles.cell}>
          <button
            type="button"
            aria-label={`Xem ảnh ${index + 1}`}
            onClick={() => viewPhotos(layers, photos, { start: index })}
          >
            <Picture photo={photo} />
            {hidden > 0 && index === MOST - 1 && <span className={styles.more}>+{hidden}</span>}
          </button>
          {onRemove && (
            <IconButton
              icon="ic_reminder_response_remove"
              label={`Xóa ảnh ${index + 1}`}
              className={styles.remove}
              onClick={() => onRemove(index)}
            />
          )}
        </div>
      ))}
    </div>
  );
}
