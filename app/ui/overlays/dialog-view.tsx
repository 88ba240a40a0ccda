/*
 * Draws a dialog from the state of its layer. `layer.open` alone decides whether it shows: a wish
 * to close goes out through `leave` with its reason and changes nothing here, so a refused one
 * leaves the dialog standing. Once the layer has closed, the content stays drawn until the closing
 * transition is over, and only then does `layer.remove()` take it off.
 */
import { Dialog } from '@base-ui/react/dialog';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { DialogOptions } from './dialog';
import styles from './dialog-view.module.css';
import type { OverlayViewProps } from './overlay';

/**
 * The reason must reach `leave`: with unsaved entries it ignores an 'outside-press', while other
 * ways such as the escape key still go through.
 */
export const DialogView = observer(
  ({ layer, options, leave, place, children }: OverlayViewProps<DialogOptions>) => {
    const dialog = useRef<HTMLDivElement>(null);
    return (
      <Dialog.Root
        open={layer.open}
        onOpenChange={(open, { reason }) => !open && leave(reason)}
        onOpenChangeComplete={(open) => !open && layer.remove()}
      >
        <Dialog.Portal container={place}>
          <Dialog.Backdrop className={styles.shade} />
          <Dialog.Viewport className={styles.viewport}>
            <Dialog.Popup
              ref={dialog}
              // On its first button, Enter would answer a question that nobody has read.
              initialFocus={dialog}
              className={styles.dialog}
              aria-label={options.label}
            >
              {options.picture}
              {options.title && (
                <Dialog.Title className={styles.title}>{options.title}</Dialog.Title>
              )}
              {children}
            </Dialog.Popup>
          </Dialog.Viewport>
        </Dialog.Portal>
      </Dialog.Root>
    );
  },
);
