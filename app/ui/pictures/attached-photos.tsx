import { Icon } from '../icons/icon';
import { useMoved } from '../moved';
import styles from './attached-photos.module.css';
import type { Photo } from './photo-address';
import { PhotoTile, photoTiles } from './photo-tile';

interface AttachedPhotosProps {
  /** Whose photos they are, where a page has several forms. */
  of?: string;
  photos: readonly (Photo | undefined)[];
  max?: number;
  onAdd: () => void;
  onRemove: (index: number) => void;
  onOpen: (index: number) => void;
}

/** The photos of a form, with a tile that adds more while there is room. */
export function AttachedPhotos(props: AttachedPhotosProps) {
  const { of = '', photos, max = 10, onAdd, onRemove, onOpen } = props;
  // Where one goes, the next takes its place.
  const place = useMoved<HTMLDivElement>([...photos.keys()]);
  return (
    <div ref={place} className={photoTiles}>
      {photos.map((photo, index) => (
        <PhotoTile
          key={index}
          of={of}
          photo={photo}
          onOpen={() => onOpen(index)}
          onRemove={() => onRemove(index)}
        />
      ))}
      {photos.length < max && (
        <button type="button" className={styles.add} aria-label={`Thêm ảnh ${of}`} onClick={onAdd}>
          <Icon name="ic_add_primary" />
        </button>
      )}
    </div>
  );
}
