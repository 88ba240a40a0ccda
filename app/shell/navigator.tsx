import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { App } from '#app.ts';
import { askForPosture } from '#platform/posture.ts';
import type { Layer, Layers } from '#ui/layers.ts';
import { Page } from './page';
import { PageView } from './page-view';
import { type ArgsOf, type ResultOf, type Route, type RouteName, routes } from './routes';
import type { LoadScreen } from './screen';

/** A page's arguments; nothing, where it can do without. */
export type Given<Name extends RouteName> =
  Record<never, never> extends ArgsOf<Name> ? [args?: ArgsOf<Name>] : [args: ArgsOf<Name>];

/** Opens pages by the names of their routes. */
export class Navigator {
  /** The open pages, from the bottom to the top. */
  pages: readonly Page[] = [];

  constructor(
    private readonly app: App,
    private readonly layers: Layers,
  ) {
    makeAutoObservable<this, 'app' | 'layers'>(this, {
      pages: observableRef,
      app: false,
      layers: false,
    });
  }

  /** Opens a page on top; resolves with what the page closes with. */
  async open<Name extends RouteName>(
    name: Name,
    ...[args]: Given<Name>
  ): Promise<ResultOf<Name> | undefined> {
    const route: Route = routes[name];
    if (route.guarded && !this.app.session.isLoggedIn) {
      return this.openScreen('/login', routes['/login'].load);
    }
    if (route.hasCamera) askForPosture();
    return this.openScreen(name, route.load, args);
  }

  /** Opens a page in place of the topmost one. */
  replace<Name extends RouteName>(name: Name, ...args: Given<Name>) {
    const old = this.layers.stack.slice(-1);
    void this.open(name, ...args);
    for (const layer of old) drop(layer);
  }

  /** Opens a page in place of everything that is open. */
  reset<Name extends RouteName>(name: Name, ...args: Given<Name>) {
    const old = this.layers.stack;
    void this.open(name, ...args);
    for (const layer of old) drop(layer);
  }

  /** Closes all that lies over the first page. */
  backToFirst() {
    for (const layer of this.layers.stack.slice(1)) drop(layer);
  }

  /** Opens a page that no route names: it belongs to the screen that opens it. */
  async openScreen<Result = unknown>(
    name: string,
    load: LoadScreen,
    args: object = {},
  ): Promise<Result | undefined> {
    let page: Page | undefined;
    const closed = this.layers.show<unknown>(
      (layer) => {
        page = new Page(name, load, this.app, args, layer);
        this.pages = [...this.pages, page];
        return <PageView page={page} layer={layer} />;
      },
      () => page?.controller?.mayClose?.() ?? true,
    );
    void page?.load();
    const result = await closed;
    runInAction(() => {
      this.pages = this.pages.filter((other) => other !== page);
    });
    page?.dispose();
    // A closed last page would leave nothing to look at.
    if (this.pages.length === 0) void this.open(this.app.home);
    return result as Result | undefined;
  }
}

function drop(layer: Layer<unknown>) {
  layer.close();
  layer.remove();
}
