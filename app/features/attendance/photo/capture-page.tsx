/*
 * Lays the controls of PhotoAttendance around a camera view. The camera session takes and holds
 * the picture, while the controller decides what may be done with it: send it, choose another from
 * the gallery, or mark the child without one. Where the area names the child, the head also shows
 * the date and the names.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import type { Layer } from '#ui/layers.ts';
import { CameraView } from '#ui/pictures/camera/camera-view.tsx';
import { Details } from '#ui/texts/details.tsx';
import type { PhotoArgs } from '../routes';
import type { StudentAttendanceRow } from '../rows';
import styles from './capture-page.module.css';
import { PhotoAttendance } from './photo-attendance';

const CapturePage = observer(({ controller }: { controller: PhotoAttendance }) => {
  // isSaving shows both sending buttons as busy and disables taking the photo again, so the held
  // photo isn't dropped from here while it is being sent. The names are read only where they are
  // shown.
  const { app, camera, title, subtitle, namesChild, hasGallery, isSaving } = controller;
  return (
    <CameraView
      camera={camera}
      onShoot={camera.shoot}
      head={
        <>
          <AppBar title={title} subtitle={subtitle} onBack={app.layers.back} onPhoto={namesChild} />
          {namesChild && (
            <p className={styles.names}>
              <Details texts={controller.names} />
            </p>
          )}
        </>
      }
      library={
        hasGallery && (
          <IconButton
            icon="ic_image_line"
            label={t('select_image')}
            onPhoto
            onClick={controller.openGallery}
          />
        )
      }
      over={
        controller.mayDoWithoutPhoto && (
          <Button look="outline" block busy={isSaving} onClick={controller.markWithoutPhoto}>
            {t('Điểm danh không hình ảnh')}
          </Button>
        )
      }
      answers={
        <>
          <Button look="secondary" size="large" disabled={isSaving} onClick={camera.resume}>
            {t('take_photo_again')}
          </Button>
          <Button size="large" busy={isSaving} onClick={controller.usePhoto}>
            {t('use_photo')}
          </Button>
        </>
      }
    />
  );
});

/**
 * The layer is passed on because the controller closes it with the changed row, which is how
 * whoever opened the camera learns the child's new state. Leaving with the back button gives no
 * row.
 */
export const screen = defineScreen(
  (app, args: PhotoArgs, page: Layer<StudentAttendanceRow>) => new PhotoAttendance(app, args, page),
  CapturePage,
);
