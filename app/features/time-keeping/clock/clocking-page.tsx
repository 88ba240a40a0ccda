/*
 * Shows the camera over the whole screen and passes each shot to Clocking, which decides what
 * follows. A spinner takes the place of the answers while a photo is being recognised.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { weekdayDateLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import { CameraView } from '#ui/pictures/camera/camera-view.tsx';
import { Clocking, type ClockingArgs } from './clocking';

const ClockingPage = observer(({ controller }: { controller: Clocking }) => (
  <CameraView
    camera={controller.camera}
    onShoot={controller.shoot}
    head={
      <AppBar
        title={t('time_keeping')}
        subtitle={weekdayDateLabel(new Date())}
        onBack={controller.app.layers.back}
        onPhoto
      />
    }
    answers={controller.isRecognising && <Spinner />}
  />
));

/**
 * Clocking also gets the page itself, since it closes it and must know after a wait whether it is
 * still open.
 */
export const screen = defineScreen(
  (app, args: ClockingArgs, page) => new Clocking(app, args, page),
  ClockingPage,
);
