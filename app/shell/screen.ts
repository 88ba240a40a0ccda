import type { ComponentType } from 'react';
import type { App } from '#app.ts';
import type { Topic } from '#state/changes.ts';
import type { Layer } from '#ui/layers.ts';
import type { CameraSession } from '#ui/pictures/camera/camera-session.ts';

/** The part of a controller that the shell calls. */
export interface Controller {
  /** The page has opened. */
  start?(): unknown;
  /** Reads again: all of it, or what has changed while another page lay over it. */
  refresh?(changed?: readonly Topic[]): unknown;
  /** Its tab was tapped again. */
  scrollToTop?(): void;
  /** The page has closed. */
  dispose?(): void;
  /** Asked when the user goes back; false stays on the page. */
  mayClose?(): boolean | Promise<boolean>;
  /** Is on only while no other page lies over this one. */
  readonly camera?: CameraSession;
  /** The pages that can be opened from here. */
  readonly leadsTo?: readonly LoadScreen[];
}

/** A screen: how its controller is made, and the page that shows it. */
interface Screen<Args = never, Result = never> {
  create: (app: App, args: Args, page: Layer<Result>) => Controller;
  Page: ComponentType<{ controller: Controller }>;
  options: ScreenOptions;
}

export type AnyScreen = Screen;

interface ScreenOptions {
  /** What it shows: read again when the page is next seen after somebody changed it. */
  shows?: readonly Topic[];
  /** What it only counts: read again after a page that showed it, since others work, too. */
  counts?: readonly Topic[];
  /** Seconds after which a return to the app reads it again; never without. */
  staleAfter?: number;
}

export type LoadScreen = () => AnyScreen | Promise<AnyScreen>;

const here = new WeakMap<LoadScreen, AnyScreen>();

/** The screen itself where its code is here already: its page begins before anything is drawn. */
export function fetchScreen(load: LoadScreen): AnyScreen | Promise<AnyScreen> {
  const coming = here.get(load) ?? load();
  if (!(coming instanceof Promise)) return coming;
  return coming.then((screen) => {
    here.set(load, screen);
    return screen;
  });
}

/**
 * Who opens the screen must give what `create` takes as `args`, and gets what it closes `page` with:
 * name both types there.
 */
export function defineScreen<C extends object, Args extends object = object, Result = unknown>(
  create: (app: App, args: Args, page: Layer<Result>) => C,
  Page: ComponentType<{ controller: C }>,
  options: ScreenOptions = {},
): Screen<Args, Result> {
  // The controller's own type ends here: the shell only knows its part of it.
  return { create, Page, options } as unknown as Screen<Args, Result>;
}
