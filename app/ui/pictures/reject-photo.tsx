import { Button } from '../basics/button';
import { ButtonGroup } from '../basics/button-group';
import type { Layers } from '../layers';
import { openDialog } from '../overlays/dialog';
import styles from './reject-photo.module.css';

/** Says why a face photo can't be used; gives the way in which the user wants to try again. */
export function rejectPhoto(
  layers: Layers,
  { message, fromLibrary = false }: { message: string; fromLibrary?: boolean },
): Promise<'library' | 'camera' | undefined> {
  return openDialog<'library' | 'camera'>(layers, { title: 'Ảnh chưa phù hợp!' }, (close) => (
    <>
      <p className={styles.message}>{message}</p>
      <ButtonGroup>
        {fromLibrary && (
          <Button look="text" onClick={() => close('library')}>
            Tải ảnh khác
          </Button>
        )}
        <Button look="text" onClick={() => close('camera')}>
          Chụp ảnh
        </Button>
      </ButtonGroup>
    </>
  ));
}
