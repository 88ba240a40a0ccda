import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import type { App } from '#app.ts';
import type { Layer } from '#ui/layers.ts';
import type { Controller, RouteArgs, Screen } from './screen';

/** One opened page with a controller of its own, also when its route is open twice. */
export class Page {
  opened: { screen: Screen; controller: Controller } | undefined = undefined;
  failed = false;
  #refreshedAt = Date.now();

  constructor(
    readonly name: string,
    private readonly loadScreen: () => Promise<Screen>,
    private readonly app: App,
    private readonly args: RouteArgs,
    readonly layer: Layer<unknown>,
  ) {
    makeAutoObservable<this, 'app' | 'args' | 'loadScreen'>(
      this,
      {
        name: false,
        loadScreen: false,
        app: false,
        args: false,
        layer: false,
        opened: observableRef,
      },
      { autoBind: true },
    );
  }

  get controller(): Controller | undefined {
    return this.opened?.controller;
  }

  /** Whether taps reach it: it is on top and stays. A second tap on a row opens nothing twice. */
  get isActive(): boolean {
    return this.layer.open && this.app.navigator.pages.at(-1) === this;
  }

  /** Goes back to the page before; nothing on the first page and on its tabs. */
  get goBack(): (() => void) | undefined {
    return this.app.layers.stack[0]?.id === this.layer.id ? undefined : () => this.layer.close();
  }

  async load() {
    this.failed = false;
    try {
      const screen = await this.loadScreen();
      if (!this.layer.open) return;
      const controller = screen.create(this.app, this.args, this.layer);
      runInAction(() => {
        this.opened = { screen, controller };
      });
      controller.start?.();
    } catch (error) {
      console.error(`${this.name} does not open:`, error);
      runInAction(() => {
        this.failed = true;
      });
    }
  }

  /** Where the server has a newer version of the app by now, only a new start gets at it. */
  async retry() {
    await this.load();
    if (this.failed && (await this.app.platform.device.isOnline())) location.reload();
  }

  refreshIfStale(now = Date.now()) {
    const staleAfter = this.opened?.screen.staleAfter ?? Number.POSITIVE_INFINITY;
    if (now - this.#refreshedAt <= staleAfter * 1000) return;
    this.#refreshedAt = now;
    this.controller?.refresh?.();
  }
}
