import { compareStructural, makeAutoObservable, reaction, runInAction } from 'mobx';
import type { App } from '#app.ts';
import type { Layer } from '#ui/layers.ts';
import { type AnyScreen, type Controller, fetchScreen, type LoadScreen } from './screen';

/** One opened page with a controller of its own, also when its route is open twice. */
export class Page {
  opened: { screen: AnyScreen; controller: Controller } | undefined = undefined;
  failed = false;
  #refreshedAt = Date.now();
  /** What was changed up to then is known here. */
  #knows: number;
  readonly #stopWatching: () => void;

  constructor(
    readonly name: string,
    private readonly loadScreen: LoadScreen,
    private readonly app: App,
    private readonly args: object,
    readonly layer: Layer<unknown>,
    /** A tab's page lies beside others in one layer. */
    private readonly isCurrent = () => true,
  ) {
    makeAutoObservable<this, 'loadScreen'>(
      this,
      { loadScreen: false },
      { autoBind: true, deep: false },
    );
    this.#knows = app.changes.mark;
    this.#stopWatching = reaction(
      () => ({ isSeen: this.isSeen, news: app.changes.news, mark: app.changes.mark }),
      ({ isSeen, news, mark }, before) => {
        if (isSeen !== before.isSeen) {
          app.changes.views++;
          this.controller?.camera?.cover(!isSeen);
        }
        if (isSeen && (!before.isSeen || news !== before.news)) this.catchUp();
        // What it has written itself shows there already.
        else if (before.isSeen) this.#knows = mark;
      },
      { equals: compareStructural },
    );
  }

  get controller(): Controller | undefined {
    return this.opened?.controller;
  }

  /** Whether taps reach it: it is on top and stays. A second tap on a row opens nothing twice. */
  get isActive(): boolean {
    return this.layer.open && this.isSeen;
  }

  private get isSeen(): boolean {
    return this.app.navigator.pages.at(-1)?.layer === this.layer && this.isCurrent();
  }

  /** Goes back to the page before; nothing on the first page and on its tabs. */
  get goBack(): (() => void) | undefined {
    return this.app.layers.stack[0]?.id === this.layer.id ? undefined : () => this.layer.close();
  }

  async load() {
    this.failed = false;
    try {
      const coming = fetchScreen(this.loadScreen);
      const screen = coming instanceof Promise ? await coming : coming;
      if (!this.layer.open) return;
      // The navigator has checked the arguments against the route.
      const controller = screen.create(this.app, this.args as never, this.layer as Layer<never>);
      runInAction(() => {
        this.opened = { screen, controller };
      });
      // Another may have opened while this one's code was on its way.
      controller.camera?.cover(!this.isSeen);
      void Promise.resolve(controller.start?.()).then(() => {
        const { shows = [], counts } = screen.options;
        // The figures of a home are no look at what it counts.
        if (!counts || this.goBack) this.app.changes.noteLook(...shows);
      });
    } catch (error) {
      console.error(`${this.name} does not open:`, error);
      runInAction(() => {
        this.failed = true;
      });
    }
  }

  refreshIfStale(now = Date.now()) {
    const { staleAfter = Number.POSITIVE_INFINITY } = this.opened?.screen.options ?? {};
    if (now - this.#refreshedAt <= staleAfter * 1000) return;
    this.#refreshedAt = now;
    this.controller?.refresh?.();
  }

  dispose() {
    this.#stopWatching();
    this.controller?.dispose?.();
  }

  /** Reads again what others have changed while they lay over it. */
  private catchUp() {
    const { shows = [], counts } = this.opened?.screen.options ?? {};
    const { changes } = this.app;
    const changed = changes.since(this.#knows, counts).filter((topic) => shows.includes(topic));
    this.#knows = changes.mark;
    if (changed.length > 0) this.controller?.refresh?.(changed);
  }
}
