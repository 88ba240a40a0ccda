import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { LoadFailure } from '#ui/basics/load-failure.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import { useMoved } from '../../moved';
import { usePhotoAddress } from '../photo-address';
import type { CameraSession } from './camera-session';
import styles from './camera-view.module.css';
import { usePinch } from './pinch';

interface CameraViewProps {
  camera: CameraSession;
  onShoot: () => void;
  /** Stands above the picture: the bar of the page. */
  head?: ReactNode;
  /** Left of the shutter: the way to the photos on the device. */
  library?: ReactNode;
  /** Lies over the lower edge of the picture. */
  over?: ReactNode;
  /** Stands between the picture and the shutter. */
  children?: ReactNode;
  /** Stands in the place of the shutter while a photo shows. */
  answers?: ReactNode;
}

/** The live picture of the camera with its shutter, or the photo that was taken. */
export const CameraView = observer(
  ({ camera, onShoot, head, library, over, children, answers }: CameraViewProps) => {
    const pinch = usePinch(() => camera.zoom, camera.zoomTo);
    const isLive = camera.camera !== undefined;
    // Where there is little room, a failure pushes it to where the shutter was.
    const pushed = useMoved<HTMLDivElement>([camera.failed]);
    return (
      <div className={styles.camera}>
        {head}
        <div className={styles.picture}>
          <video
            ref={camera.showIn}
            className={styles.live}
            data-mirrored={camera.mirrored || undefined}
            autoPlay
            muted
            playsInline
            {...pinch}
            onClick={({ nativeEvent, currentTarget }) =>
              camera.camera?.focusOn(
                nativeEvent.offsetX / currentTarget.clientWidth,
                nativeEvent.offsetY / currentTarget.clientHeight,
              )
            }
          />
          {camera.photo && <HeldPhoto photo={camera.photo} />}
          {!isLive && !camera.photo && (
            <div className={styles.instead}>
              {camera.failed ? <LoadFailure onRetry={camera.tryAgain} byHand /> : <Spinner late />}
            </div>
          )}
          {over && (
            <div ref={pushed} className={styles.over}>
              {over}
            </div>
          )}
        </div>
        {children}
        {camera.photo ? (
          <div className={styles.answers}>{answers}</div>
        ) : (
          <div className={styles.controls}>
            <span>{library}</span>
            <button
              type="button"
              className={styles.shutter}
              aria-label={t('Chụp ảnh')}
              disabled={!isLive}
              onClick={onShoot}
            />
            <span>
              {(camera.failed || camera.camera?.hasOtherLens) && (
                <IconButton
                  icon="ic_reverse_camera"
                  label="Đổi camera"
                  onPhoto
                  onClick={camera.switchLens}
                />
              )}
            </span>
          </div>
        )}
      </div>
    );
  },
);

/** Lies over the last live picture, which shows until the browser has read the photo. */
function HeldPhoto({ photo }: { photo: File }) {
  return <img src={usePhotoAddress(photo)} alt="Ảnh vừa chụp" className={styles.live} />;
}
