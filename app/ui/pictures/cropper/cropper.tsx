/*
 * Shows a photo full screen under a square frame, where it can be moved and zoomed. The controller
 * holds position and zoom: the crop component reports each change to it and is drawn again from
 * its values. The buttons come in as children from `cropPhoto`, and saving uses the area that was
 * reported last.
 */
import 'react-easy-crop/react-easy-crop.css';
import { observer } from 'mobx-react-lite';
import EasyCrop from 'react-easy-crop';
import { AppBar } from '#ui/basics/app-bar.tsx';
import type { OverlayProps } from '#ui/overlays/overlay.tsx';
import { FullScreen } from '../full-screen/full-screen';
import { usePhotoAddress } from '../photo-address';
import type { CropperOptions } from './crop-photo';
import styles from './cropper.module.css';

const TITLE = 'Chỉnh sửa ảnh đại diện';

/**
 * Has to be an observer: position and zoom change in the controller, and without it the photo
 * would not follow the fingers.
 */
export const Cropper = observer(
  ({ layer, options: { crop }, leave, children }: OverlayProps<CropperOptions>) => {
    // The crop component takes an address, while the controller holds a `File`.
    const address = usePhotoAddress(crop.photo);
    return (
      <FullScreen layer={layer} leave={leave} label={TITLE} signs={crop.signs} dark>
        <AppBar title={TITLE} subtitle="Cô có thể di chuyển hoặc zoom ảnh" onBack={leave} onPhoto />
        <div className={styles.photo}>
          <EasyCrop
            image={address}
            aspect={1}
            maxZoom={8}
            crop={crop.position}
            zoom={crop.zoom}
            onCropChange={crop.moveTo}
            onZoomChange={crop.zoomTo}
            onCropComplete={(_, area) => crop.frame(area)}
            // The arrow keys move the photo, too.
            cropperProps={{ role: 'group', 'aria-label': 'Khung ảnh' }}
            keyboardStep={10}
            // Its own way of adding them is forbidden by the content security policy.
            disableAutomaticStylesInjection
          />
        </div>
        <footer className={styles.actions}>{children}</footer>
      </FullScreen>
    );
  },
);
