import type { App } from '#app.ts';

/** The version by which the service decides whether there is a newer one. */
export const APP_VERSION = '11.1';

/** The page that says that this version is no longer supported. */
export const FORCED_UPDATE = 'forcedUpdate';

export function isOutdated({ navigator }: App): boolean {
  return navigator.pages.some(({ name }) => name === FORCED_UPDATE);
}
