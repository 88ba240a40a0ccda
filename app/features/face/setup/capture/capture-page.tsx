/*
 * Lays out the camera page for one photo of a face and passes what the user does to `FaceCapture`.
 * A shot or a chosen picture is sent at once, without a question in between. The answers therefore
 * are a spinner while it is being saved, and otherwise a choice between a new photo and sending
 * the held one again.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { CameraView } from '#ui/pictures/camera/camera-view.tsx';
import type { FaceCaptureArgs } from '../routes';
import { FaceCapture } from './capture';
import styles from './capture-page.module.css';

/**
 * `picture` is also the key in the list below, so no two entries may share one.
 */
const avoid = [
  { picture: 'ic_avoid_face_1', text: 'Không đủ khuôn mặt' },
  { picture: 'ic_avoid_face_2', text: 'Chói sáng' },
  { picture: 'ic_avoid_face_3', text: 'Đeo khẩu trang' },
  { picture: 'ic_avoid_face_4', text: 'Che mặt' },
  { picture: 'ic_avoid_face_5', text: 'Nghiêng quá' },
] as const;

/**
 * Has to be an observer: the torch button depends on `hasTorch` and the answers on `isSaving`,
 * which both can change while the page is open.
 */
const CapturePage = observer(({ controller }: { controller: FaceCapture }) => {
  // The controller's methods are handed over below without a wrapper, which works because
  // `FaceCapture` binds them with `autoBind`.
  const { app, title, camera } = controller;
  return (
    <CameraView
      camera={camera}
      onShoot={controller.shoot}
      head={
        <AppBar
          title={title}
          onBack={app.layers.back}
          onPhoto
          action={
            camera.camera?.hasTorch && (
              <IconButton icon="ic_flash" label="Đèn" onPhoto onClick={camera.toggleTorch} />
            )
          }
        />
      }
      library={
        <IconButton
          icon="ic_image_line"
          label={t('select_image')}
          onPhoto
          onClick={controller.choose}
        />
      }
      answers={
        controller.isSaving ? (
          <Spinner />
        ) : (
          <>
            <Button look="secondary" size="large" onClick={camera.resume}>
              {t('take_photo_again')}
            </Button>
            <Button size="large" onClick={controller.send}>
              {t('try_again')}
            </Button>
          </>
        )
      }
    >
      <section className={styles.avoid} aria-label="Cần tránh khi chụp hình">
        <h2>Cần tránh khi chụp hình</h2>
        <ul>
          {avoid.map(({ picture, text }) => (
            <li key={picture}>
              <Illustration name={picture} />
              {text}
            </li>
          ))}
        </ul>
      </section>
    </CameraView>
  );
});

/**
 * The controller gets `page` so that it can close the screen itself, with `true` once the photo is
 * saved.
 */
export const screen = defineScreen(
  (app, args: FaceCaptureArgs, page) => new FaceCapture(app, args, page),
  CapturePage,
);
