import { type OverlayName, type OverlayOptions, overlay } from './overlay';

export type SheetOptions = OverlayOptions &
  OverlayName & {
    /** Grey makes the white blocks on it stand out. */
    ground?: 'white' | 'grey';
    /** As high from the start as a long list needs: nothing moves when its rows come or go. */
    tall?: boolean;
    /** Has its X without a title, too. */
    cross?: true;
    /** Heights at which it stops when pulled, as parts of the screen's height. */
    stops?: number[];
  };

/** Opens a sheet from the bottom edge. */
export const openSheet = overlay<SheetOptions>(
  async () => (await import('./sheet-view')).SheetView,
);
