import type { ComponentType } from 'react';
import type { App } from '#app.ts';
import type { Layer } from '#ui/layers.ts';

/** What a page is opened with: the arguments under their names. */
export type RouteArgs = object;

/** The part of a controller that the shell calls. */
export interface Controller {
  /** The page has opened. */
  start?(): unknown;
  /** The app is back in the foreground and the page's data may be old. */
  refresh?(): unknown;
  /** Its tab was tapped again. */
  scrollToTop?(): void;
  /** The page has closed. */
  dispose?(): void;
  /** Asked when the user goes back; false stays on the page. */
  mayClose?(): boolean | Promise<boolean>;
}

/** A screen: how its controller is made, and the page that shows it. */
export interface Screen {
  create(app: App, args: RouteArgs, page: Layer<unknown>): Controller;
  Page: ComponentType<{ controller: Controller }>;
  /** Seconds after which a return to the foreground refreshes it; never without. */
  staleAfter: number | undefined;
}

export function defineScreen<C extends object, Args extends RouteArgs = RouteArgs>(
  create: (app: App, args: Args, page: Layer<unknown>) => C,
  Page: ComponentType<{ controller: C }>,
  { staleAfter }: { staleAfter?: number } = {},
): Screen {
  // The types of a screen's own arguments and controller end here: routes are opened by name.
  return { create, Page, staleAfter } as unknown as Screen;
}
