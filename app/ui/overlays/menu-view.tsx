/*
 * Draws a menu beside its anchor, on the side where the window has more room. The layer's `open`
 * drives it: closing is asked for through `leave`, and the layer is removed once the closing
 * transition is over.
 */
import { Popover } from '@base-ui/react/popover';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { MenuOptions } from './choose-from-menu';
import styles from './menu-view.module.css';
import type { OverlayViewProps } from './overlay';

export const MenuView = observer(
  ({ layer, options, leave, place, children }: OverlayViewProps<MenuOptions>) => {
    const { anchor, sameWidth, label } = options;
    // The initializer runs only on the first draw, so the preferred side doesn't change while the
    // menu is open.
    const [position] = useState(() => roomierSide(anchor));
    return (
      <Popover.Root
        modal
        open={layer.open}
        onOpenChange={(open) => !open && leave()}
        onOpenChangeComplete={(open) => !open && layer.remove()}
      >
        <Popover.Portal container={place}>
          <Popover.Positioner {...position} anchor={anchor} sideOffset={5} collisionPadding={8}>
            <Popover.Popup
              className={styles.menu}
              data-same-width={sameWidth || undefined}
              aria-label={label}
            >
              {children}
            </Popover.Popup>
          </Popover.Positioner>
        </Popover.Portal>
      </Popover.Root>
    );
  },
);

/**
 * Compares the anchor's middle with the window's, both doubled. In a window 800 high, a top of 100
 * and a bottom of 140 give 240, so the menu goes below; 600 and 640 give 1240, so it goes above.
 * An exact middle counts as 'bottom' and 'start'.
 */
function roomierSide(anchor: Element) {
  const { left, right, top, bottom } = anchor.getBoundingClientRect();
  return {
    side: top + bottom <= innerHeight ? 'bottom' : 'top',
    align: left + right <= innerWidth ? 'start' : 'end',
  } as const;
}
