import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Boundary } from '#ui/basics/boundary.tsx';
import { LoadFailure } from '#ui/basics/load-failure.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import type { ShownLayer } from '#ui/layers.ts';
import { watchEntries } from '#ui/overlays/entries.ts';
import type { Page } from './page';
import css from './page-view.module.css';

const SLIDE = 300;

interface PageViewProps {
  page: Page;
  layer: ShownLayer<unknown>;
}

/** A page over those before it; it slides in and out from the side. */
export const PageView = observer(({ page, layer }: PageViewProps) => {
  const { open, remove } = layer;
  useEffect(() => {
    if (open) return;
    const timer = setTimeout(remove, SLIDE);
    return () => clearTimeout(timer);
  }, [open, remove]);
  useLayoutEffect(() => {
    if (page.opened) layer.appear();
  }, [page.opened, layer]);
  const frame = useFocus(page.isActive);
  return (
    <section
      ref={frame}
      tabIndex={-1}
      className={open ? css.page : css.leaving}
      inert={!page.isActive}
      {...watchEntries(layer)}
    >
      <PageContent page={page} />
    </section>
  );
});

/** Keyboard and screen reader go on in the page on top; after going back, where they left it. */
function useFocus(isActive: boolean) {
  const place = useRef<HTMLElement>(null);
  const left = useRef<Element>(null);
  useLayoutEffect(() => {
    const page = place.current;
    if (!isActive || !page) return;
    const takeFocus = () => {
      if (page.contains(document.activeElement)) return;
      // A text field would bring up the phone's keyboard.
      const opener = left.current?.closest<HTMLElement>('button, a');
      (opener && page.contains(opener) ? opener : page).focus({ preventScroll: true });
    };
    // Once the page is drawn: before, the focus and all that follows it would hold up the drawing.
    let timer: ReturnType<typeof setTimeout>;
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(takeFocus);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      left.current = document.activeElement;
    };
  }, [isActive]);
  return place;
}

/** What a page shows: itself, or that it is still coming or can't be shown. */
export const PageContent = observer(({ page }: { page: Page }) => {
  if (page.opened) {
    const { screen, controller } = page.opened;
    const openAgain = async (draw: () => void) => {
      await page.load();
      draw();
    };
    return (
      <Boundary instead={(draw) => <PageFailure page={page} onRetry={() => openAgain(draw)} />}>
        <screen.Page controller={controller} />
      </Boundary>
    );
  }
  return page.failed ? <PageFailure page={page} onRetry={page.load} /> : <Spinner late />;
});

function PageFailure({ page, onRetry }: { page: Page; onRetry: () => void }) {
  return (
    <>
      <AppBar title="" onBack={page.goBack} />
      <LoadFailure onRetry={onRetry} />
    </>
  );
}
