import type { ReactNode } from 'react';
import type { Layers } from '#ui/layers.ts';
import { type OverlayOptions, overlay } from '#ui/overlays/overlay.tsx';
import type { Photo } from '../photo-address';

export interface ViewerOptions extends OverlayOptions {
  photos: readonly (Photo | undefined)[];
  /** The photo that shows first. */
  start: number;
  /** What lies over the bottom of each photo. */
  caption?: (index: number) => ReactNode;
}

const openViewer = overlay<ViewerOptions>(async () => (await import('./viewer')).Viewer);

/** Shows photos one at a time on the whole screen, to be swiped, enlarged and saved. */
export function viewPhotos(
  layers: Layers,
  photos: ViewerOptions['photos'],
  { start = 0, caption }: { start?: number; caption?: ViewerOptions['caption'] } = {},
): Promise<void> {
  return openViewer(layers, { photos, start, caption }, () => null);
}
