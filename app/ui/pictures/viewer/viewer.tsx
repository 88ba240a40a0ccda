/*
 * Draws the full-screen viewer: a bar with the counter and download button, the lightbox with the
 * photos, and a caption. The controller's `index` is the one record of which photo shows: the
 * lightbox reports each turn through `view`, `show` stores it, and the observer draws counter,
 * button and caption anew from it. Closing by button or by pulling down ends in the same `leave`.
 * Double taps are caught on their way down to the lightbox, so an enlarged photo shrinks instead
 * of growing further.
 */
import 'yet-another-react-lightbox/styles.css';
import { observer } from 'mobx-react-lite';
import { type PointerEvent, useEffect, useRef, useState } from 'react';
import { ACTION_CLOSE, Lightbox, useEvents, type ZoomRef } from 'yet-another-react-lightbox';
import Inline from 'yet-another-react-lightbox/plugins/inline';
import Zoom from 'yet-another-react-lightbox/plugins/zoom';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import type { OverlayProps } from '#ui/overlays/overlay.tsx';
import { FullScreen } from '../full-screen/full-screen';
import type { Photo } from '../photo-address';
import { Picture } from '../picture';
import type { ViewerOptions } from './view-photos';
import styles from './viewer.module.css';
import { ViewerController } from './viewer-controller';

/**
 * Adds a slide type of its own to the library's, so that `slides` and the check on `slide.type`
 * below are typed. The photo may be undefined, which keeps its place and so the numbering.
 */
declare module 'yet-another-react-lightbox' {
  interface SlideTypes {
    photo: { type: 'photo'; photo: Photo | undefined };
  }
}

export const Viewer = observer(({ layer, options, leave }: OverlayProps<ViewerOptions>) => {
  const { photos, caption } = options;
  // Made once per opening: `start` counts only for the first drawing, and afterwards the index
  // belongs to the controller.
  const [viewer] = useState(() => new ViewerController(options.start));
  // Kept in state so that the lightbox gets the same slides each time a turn draws the viewer
  // anew.
  const [slides] = useState(() => photos.map((photo) => ({ type: 'photo' as const, photo })));
  // Only a photo given as a string can be saved; for others, or a missing one, the download button
  // stays away.
  const shown = photos[viewer.index];
  const { zoom, zoomBack } = useZoomBack();
  const lightbox = useRef<HTMLDivElement>(null);
  return (
    <FullScreen
      layer={layer}
      leave={leave}
      label={t('view_images')}
      signs={viewer.signs}
      dark
      // There the arrow keys turn them.
      focus={() => lightbox.current?.querySelector<HTMLElement>('.yarl__container')}
    >
      <header className={styles.bar}>
        <IconButton icon="X" label={t('close')} onClick={leave} />
        <span className={styles.counter}>{`${viewer.index + 1}/${photos.length}`}</span>
        {typeof shown === 'string' && (
          <IconButton icon="Download" label="Tải ảnh về máy" onClick={() => viewer.save(shown)} />
        )}
      </header>
      <div ref={lightbox} className={styles.photos} onPointerDownCapture={zoomBack}>
        <Lightbox
          plugins={[Inline, Zoom]}
          slides={slides}
          index={viewer.index}
          carousel={{ finite: true, padding: 4, spacing: 0 }}
          zoom={{ ref: zoom, minZoom: 0.8, maxZoom: 5, supports: ['photo'] }}
          toolbar={{ buttons: [] }}
          labels={{
            Previous: t('Trước'),
            Next: t('Sau'),
            Slide: 'Ảnh',
            Carousel: 'Các ảnh',
            'Photo gallery': t('view_images'),
            '{index} of {total}': '{index}/{total}',
          }}
          // The page itself closes on the escape key.
          controller={{ closeOnEscape: false, closeOnPullDown: true }}
          // Else the browser takes the pull for its own scrolling.
          styles={{ container: { '--yarl__controller_touch_action': 'none' } }}
          on={{ view: ({ index }) => viewer.show(index) }}
          render={{
            slide: ({ slide }) => slide.type === 'photo' && <Picture photo={slide.photo} whole />,
            buttonZoom: () => null,
            // Drawn here because `useEvents` works only inside the lightbox, whose context it
            // reads.
            controls: () => <PulledDown onPull={leave} />,
          }}
        />
      </div>
      {caption && <footer className={styles.caption}>{caption(viewer.index)}</footer>}
    </FullScreen>
  );
});

/** How quickly two taps follow each other that are one. */
const DOUBLE_TAP = 300;

/** A double tap on an enlarged photo makes it whole again, where the viewer would go on enlarging. */
function useZoomBack() {
  const zoom = useRef<ZoomRef>(null);
  const lastTap = useRef(0);
  const zoomBack = (event: PointerEvent) => {
    // The second finger of a pinch isn't primary, so two fingers landing together don't count as a
    // double tap.
    if (!event.isPrimary) return;
    // Taps at 1000 and 1250 ms are 250 apart and count as double; exactly 300 apart they don't.
    const isDouble = event.timeStamp - lastTap.current < DOUBLE_TAP;
    lastTap.current = event.timeStamp;
    // At its normal size or smaller the photo leaves the tap to the lightbox, which enlarges it.
    if (!isDouble || !zoom.current || zoom.current.zoom <= 1) return;
    // This runs in the capture phase, so the lightbox below never gets the tap and can't enlarge
    // the photo again.
    event.stopPropagation();
    zoom.current.changeZoom(1);
  };
  return { zoom, zoomBack };
}

/** Photos that lie within a page can't close it by themselves. */
function PulledDown({ onPull }: { onPull: () => void }) {
  const { subscribe } = useEvents();
  // `subscribe` returns its own undoing, which the effect passes on as cleanup, so a changed
  // `onPull` doesn't leave the old one listening.
  useEffect(() => subscribe(ACTION_CLOSE, () => onPull()), [subscribe, onPull]);
  return null;
}
