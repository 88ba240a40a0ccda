/*
 * Tells in a dialog that the parents have taken the request back.
 */
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import styles from './withdrawn.module.css';

export function tellWithdrawn(layers: Layers): Promise<void> {
  // As the dialog can't be dismissed, it gives its own button to close it.
  const options = { title: 'Không thể xem đơn', dismissible: false };
  return openDialog(layers, options, (close) => (
    <>
      <p className={styles.text}>Phụ huynh đã thu hồi đơn dặn thuốc</p>
      <Button look="text" block onClick={() => close()}>
        Đóng
      </Button>
    </>
  ));
}
