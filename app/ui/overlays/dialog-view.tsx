import { Dialog } from '@base-ui/react/dialog';
import { observer } from 'mobx-react-lite';
import type { DialogOptions } from './dialog';
import styles from './dialog-view.module.css';
import type { OverlayViewProps } from './overlay';

export const DialogView = observer(
  ({ layer, options, leave, place, children }: OverlayViewProps<DialogOptions>) => (
    <Dialog.Root
      open={layer.open}
      onOpenChange={(open, { reason }) => !open && leave(reason)}
      onOpenChangeComplete={(open) => !open && layer.remove()}
    >
      <Dialog.Portal container={place}>
        <Dialog.Backdrop className={styles.shade} />
        <Dialog.Viewport className={styles.viewport}>
          <Dialog.Popup className={styles.dialog} aria-label={options.label}>
            {options.picture}
            {options.title && <Dialog.Title className={styles.title}>{options.title}</Dialog.Title>}
            {children}
          </Dialog.Popup>
        </Dialog.Viewport>
      </Dialog.Portal>
    </Dialog.Root>
  ),
);
