/*
 * Draws the page on which photos are gathered, from the state that the picker holds. The camera
 * and library buttons call the picker, whose changed choices draw the page again. Confirming hands
 * the photos over through the picker, while the back button and the dialog's own closing both go
 * through leave.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layer } from '#ui/layers.ts';
import { FullScreen } from '../full-screen/full-screen';
import { PhotoTile, photoTiles } from '../photo-tile';
import type { PhotoPicker } from './photo-picker';
import styles from './picker-page.module.css';

interface PickerPageProps {
  layer: Pick<Layer, 'open' | 'remove'>;
  picker: PhotoPicker;
  leave: () => void;
}

export const PickerPage = observer(({ layer, picker, leave }: PickerPageProps) => {
  // Photos still being read count too, so the footer appears at once and its button stays busy
  // until all are ready. With a max of 1 there is no footer, because the picker confirms by
  // itself.
  const count = picker.choices.length;
  return (
    <FullScreen layer={layer} leave={leave} label={t('select_image')} signs={picker.signs}>
      <AppBar title={t('select_image')} onBack={leave} />
      <div className={styles.content}>
        <div className={photoTiles}>
          <button type="button" className={styles.source} onClick={picker.openCamera}>
            <Icon name="ic_camera" size={32} />
            {t('Chụp ảnh')}
          </button>
          <button type="button" className={styles.source} onClick={picker.openLibrary}>
            <Icon name="ic_image" size={32} />
            {t('select_image')}
          </button>
          {picker.choices.map(({ id, photo }) => (
            <PhotoTile key={id} photo={photo} busy={!photo} onRemove={() => picker.remove(id)} />
          ))}
        </div>
      </div>
      {count > 0 && picker.max > 1 && (
        <footer className={styles.footer}>
          <Button size="large" block busy={picker.isReading} onClick={picker.confirm}>
            {`Chọn ${count} ảnh`}
          </Button>
        </footer>
      )}
    </FullScreen>
  );
});
