/*
 * Shows a child's photos of one day as a full page, with the way back and the child in the bar and
 * the date above the pictures. ChildPhotos holds the state and the actions; this page only
 * arranges the shared views around it.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import type { ChildPhotosArgs } from '../routes';
import { ChildPhotos } from './child-photos';
import { ChildOfPhotos, ChildPhotosView } from './child-photos-view';
import styles from './photos.module.css';

const PhotosPage = observer(({ controller: photos }: { controller: ChildPhotos }) => (
  <>
    <header className={styles.bar}>
      <IconButton icon="ArrowLeft" label={t('Quay lại')} onClick={photos.app.layers.back} />
      <ChildOfPhotos photos={photos} />
    </header>
    <div className={styles.photos}>
      <h1 className={styles.title}>
        {t('Hình ảnh điểm danh')} <time>{formatDate(photos.date)}</time>
      </h1>
      <ChildPhotosView photos={photos} />
    </div>
  </>
));

/**
 * The controller is built from the route's arguments alone. It takes no layer, as this page closes
 * without a result.
 */
export const screen = defineScreen(
  (app, args: ChildPhotosArgs) => new ChildPhotos(app, args),
  PhotosPage,
);
