/*
 * Shows children as a dialog over the whole page, with the cover and toasts of the given signs
 * above them. The layer decides whether it is open. When the dialog wants to close it only calls
 * leave, and the layer must then turn open to false. Once closing is complete, the layer is
 * removed.
 */
import { Dialog } from '@base-ui/react/dialog';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { Layer } from '#ui/layers.ts';
import { CoverView } from '#ui/overlays/cover.tsx';
import { ToastsView } from '#ui/overlays/toasts.tsx';
import styles from './full-screen.module.css';
import type { Signs } from './signs';

interface FullScreenProps {
  layer: Pick<Layer, 'open' | 'remove'>;
  leave: () => void;
  label: string;
  signs: Signs;
  dark?: boolean;
  /** Finds what the keyboard begins with; else that is the first button. */
  focus?: () => HTMLElement | null | undefined;
  children: ReactNode;
}

/** A page of its own over what was there before. */
export const FullScreen = observer((props: FullScreenProps) => {
  const { layer, leave, label, signs, dark, focus, children } = props;
  // Held in state rather than a plain ref, so that setting the element draws again. The first
  // drawing has no container for the portal, so the dialog waits for the second.
  const [place, setPlace] = useState<HTMLElement | null>(null);
  return (
    <div ref={setPlace}>
      {place && (
        <Dialog.Root
          open={layer.open}
          onOpenChange={(open) => !open && leave()}
          onOpenChangeComplete={(open) => !open && layer.remove()}
        >
          <Dialog.Portal container={place}>
            <Dialog.Popup
              className={styles.page}
              data-dark={dark}
              aria-label={label}
              initialFocus={focus}
            >
              {children}
              <CoverView cover={signs.cover} />
              <ToastsView toasts={signs.toasts} />
            </Dialog.Popup>
          </Dialog.Portal>
        </Dialog.Root>
      )}
    </div>
  );
});
