/*
 * Tells the user why there is no live picture: a sheet where the camera was refused, a dialog
 * where none was found. `CameraSession` waits for the promise of either before it goes on, so both
 * have to end by closing.
 */
import { useState } from 'react';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import styles from './camera-access.module.css';

/** The host application opens this app's page in the settings of the phone for it. */
const SETTINGS = 'app-settings:';

export function showCameraPermissionSheet(layers: Layers): Promise<void> {
  return openSheet(layers, { title: 'Cho phép ứng dụng sử dụng camera' }, (close) => (
    <CameraPermission onClose={close} />
  ));
}

function CameraPermission({ onClose }: { onClose: () => void }) {
  // Once set, the advice takes the place of the button and the sheet stays open for her to read
  // it; a sheet opened later starts with the button again.
  const [isTold, setTold] = useState(false);
  const openSettings = () => {
    // No page can open those of a plain browser.
    if (!window.ServiceNative) return setTold(true);
    // Closes before leaving, so that the sheet doesn't still lie there when she comes back from
    // the settings.
    onClose();
    location.assign(SETTINGS);
  };
  return (
    <div className={styles.content}>
      {isTold ? (
        <p role="alert">Cô vui lòng cho phép camera trong cài đặt của trình duyệt</p>
      ) : (
        <>
          <p>Sử dụng để điểm danh bằng hình ảnh</p>
          <Button size="large" block onClick={openSettings}>
            Mở cài đặt
          </Button>
        </>
      )}
    </div>
  );
}

export function showNoCameraDialog(layers: Layers): Promise<void> {
  return openDialog(layers, { title: 'Cảnh báo', dismissible: false }, (close) => (
    <div className={styles.content}>
      <p>Không tìm thấy camera, vui lòng thử lại sau!</p>
      <Button block onClick={() => close()}>
        Đóng
      </Button>
    </div>
  ));
}
