import type { App } from '#app.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { ChildPhotosArgs } from '../routes';
import { ChildPhotos } from './child-photos';
import { ChildOfPhotos, ChildPhotosView } from './child-photos-view';
import styles from './photos.module.css';

/** The photos of a child's day over the list; where an area has a page for them, it shows the same. */
export function openPhotosSheet(app: App, args: ChildPhotosArgs): Promise<void> {
  const photos = new ChildPhotos(app, args);
  const title = `${t('attendance_result')} ${formatDate(photos.date)}`;
  return openSheet(app.layers, { title }, (close) => (
    <>
      <div className={styles.photos}>
        <ChildOfPhotos photos={photos} />
        <ChildPhotosView photos={photos} />
      </div>
      <div className={styles.end}>
        <Button look="secondary" size="large" block onClick={() => close()}>
          {t('close')}
        </Button>
      </div>
    </>
  ));
}
