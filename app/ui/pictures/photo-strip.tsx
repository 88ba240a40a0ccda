import type { Layers } from '../layers';
import { smallPhoto } from './photo-address';
import styles from './photo-strip.module.css';
import { Picture } from './picture';
import { viewPhotos } from './viewer/view-photos';

interface PhotoStripProps {
  layers: Layers;
  photos: readonly (string | undefined)[];
  /** How many stand in the row; the last of them tells how many more there are. */
  perRow?: number;
}

/** One row of photos. A tap opens the viewer, which shows them all. */
export function PhotoStrip({ layers, photos, perRow = 4 }: PhotoStripProps) {
  const hidden = photos.length - perRow;
  return (
    <div className={styles.strip} style={{ gridTemplateColumns: `repeat(${perRow}, 1fr)` }}>
      {photos.slice(0, perRow).map((photo, index) => (
        <button
          key={index}
          type="button"
          className={styles.photo}
          aria-label={`Xem ảnh ${index + 1}`}
          onClick={() => viewPhotos(layers, photos, { start: index })}
        >
          <Picture photo={smallPhoto(photo, 384)} />
          {hidden > 0 && index === perRow - 1 && <span className={styles.more}>+{hidden}</span>}
        </button>
      ))}
    </div>
  );
}
