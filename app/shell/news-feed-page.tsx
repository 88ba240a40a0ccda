import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { App } from '#app.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import type { Layer } from '#ui/layers.ts';
import css from './news-feed-page.module.css';
import { defineScreen } from './screen';
import type { TabShell } from './tab-shell';

/** The host application lays its own news feed over this tab; alone, the app has none. */
class NewsFeed {
  constructor(
    readonly app: App,
    readonly shell: TabShell,
    private readonly layer: Layer<unknown>,
  ) {}

  /** The host's view would hide whatever lies over the tab. */
  get isSeen(): boolean {
    const { layers, cover } = this.app;
    const isCurrent = this.shell.pages[this.shell.current]?.controller === this;
    return isCurrent && layers.top?.id === this.layer.id && !cover.visible;
  }
}

const NewsFeedPage = observer(({ controller }: { controller: NewsFeed }) => {
  const place = useRef<HTMLDivElement>(null);
  const { app, shell, isSeen } = controller;

  useLayoutEffect(() => {
    const { current } = place;
    if (!current || !isSeen) return;
    const observer = new ResizeObserver(() => {
      // Where it comes to rest: the page may still be on its way back.
      const { offsetLeft: x, offsetTop: y, offsetWidth: width, offsetHeight: height } = current;
      app.host.call('showNewsFeedView', { x, y, width, height });
    });
    observer.observe(current);
    return () => {
      observer.disconnect();
      app.host.call('hideNewsFeedView');
    };
  }, [app, isSeen]);

  // The host's view would hide what we tell.
  const { bottom } = app.toasts;
  return (
    <div
      ref={place}
      className={css.place}
      data-floating={shell.area !== 'classic' || undefined}
      style={bottom > 0 ? { marginTop: `calc(${bottom}px + var(--gap-2))` } : undefined}
    >
      <EmptyState title="Bảng tin hiển thị trong ứng dụng của trường" />
    </div>
  );
});

export const screen = defineScreen(
  (app, { tabShell }: { tabShell: TabShell }, layer) => new NewsFeed(app, tabShell, layer),
  NewsFeedPage,
);
