import type { ReactNode } from 'react';
import { type OverlayName, type OverlayOptions, overlay } from './overlay';

export type DialogOptions = OverlayOptions &
  OverlayName & {
    /** Stands above the title. */
    picture?: ReactNode;
  };

/** Opens a dialog in the middle of the screen. */
export const openDialog = overlay<DialogOptions>(
  async () => (await import('./dialog-view')).DialogView,
);
