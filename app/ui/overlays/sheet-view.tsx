/*
 * Draws a sheet that can be pulled, with an optional header above its content. As long as
 * `layer.open` is true it stands; a swipe, a tap beside it or its X only asks through `leave`.
 * After the layer has closed, the sheet slides out first and is then removed.
 */
import { Drawer } from '@base-ui/react/drawer';
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import type { OverlayViewProps } from './overlay';
import type { SheetOptions } from './sheet';
import styles from './sheet-view.module.css';

/**
 * The X calls `leave` without a reason, so it works even with unsaved entries, whereas an
 * 'outside-press' or a 'swipe' is then ignored.
 */
export const SheetView = observer(
  ({ layer, options, leave, place, children }: OverlayViewProps<SheetOptions>) => {
    // The default matches `overlay`, which blocks leaving only when `dismissible` is exactly
    // false. In that case the X is left out, as its `leave` would do nothing.
    const { title, label, ground, tall, cross, dismissible = true, stops } = options;
    return (
      <Drawer.Root
        open={layer.open}
        onOpenChange={(open, { reason }) => !open && leave(reason)}
        onOpenChangeComplete={(open) => !open && layer.remove()}
        snapPoints={stops}
      >
        <Drawer.VirtualKeyboardProvider>
          <Drawer.Portal container={place}>
            <Drawer.Backdrop className={styles.shade} />
            <Drawer.Viewport className={styles.viewport}>
              <Drawer.Popup
                className={styles.sheet}
                data-ground={ground}
                data-tall={tall}
                aria-label={label}
              >
                <div className={styles.handle} />
                {(title || cross) && (
                  <header className={styles.header}>
                    {title && <Drawer.Title className={styles.title}>{title}</Drawer.Title>}
                    {dismissible && (
                      <IconButton icon="X" label={t('close')} onClick={() => leave()} />
                    )}
                  </header>
                )}
                <Drawer.Content className={styles.content}>{children}</Drawer.Content>
              </Drawer.Popup>
            </Drawer.Viewport>
          </Drawer.Portal>
        </Drawer.VirtualKeyboardProvider>
      </Drawer.Root>
    );
  },
);
