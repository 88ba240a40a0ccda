/*
 * Shows the camera for taking attendance by face and passes each action to the FaceAttendance
 * controller. After a photo, the answers are a spinner while faces are being recognised, otherwise
 * buttons to take another photo or try again. Marking by hand is offered in the app bar in the
 * classic area, and elsewhere over the camera until there is a photo.
 */
import { observer } from 'mobx-react-lite';
import type { FaceArgs } from '#features/attendance/routes.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import { CameraView } from '#ui/pictures/camera/camera-view.tsx';
import { FaceAttendance } from './face-attendance';

const FaceAttendancePage = observer(({ controller }: { controller: FaceAttendance }) => {
  // Read inside the observer, so the page redraws when recognition starts or ends. Meanwhile the
  // classic button for marking by hand is disabled.
  const { app, camera, title, subtitle, isClassic, isRecognising } = controller;
  return (
    <CameraView
      camera={camera}
      onShoot={controller.shoot}
      head={
        <AppBar
          title={title}
          subtitle={subtitle}
          onBack={app.layers.back}
          onPhoto={!isClassic}
          action={
            isClassic && (
              <Button
                look="text"
                size="small"
                disabled={isRecognising}
                onClick={controller.markByHand}
              >
                {t('Điểm danh thủ công')}
              </Button>
            )
          }
        />
      }
      over={
        !isClassic &&
        !camera.photo && (
          <Button look="outline" block onClick={controller.markByHand}>
            {t('Điểm danh không hình ảnh')}
          </Button>
        )
      }
      answers={
        isRecognising ? (
          <Spinner />
        ) : (
          <>
            <Button look="secondary" size="large" onClick={camera.resume}>
              {t('take_photo_again')}
            </Button>
            <Button size="large" onClick={controller.recognise}>
              {t('try_again')}
            </Button>
          </>
        )
      }
    />
  );
});

export const screen = defineScreen(
  (app, args: FaceArgs) => new FaceAttendance(app, args),
  FaceAttendancePage,
);
