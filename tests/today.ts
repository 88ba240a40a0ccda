import type { BrowserContext, Page } from '@playwright/test';

/** A Wednesday in term. On another day the school would have other children away, and other bills. */
const start = new Date('2025-10-15T08:00+07:00').getTime() - Date.now();

/** What time it is in the browser tests, whenever they run. */
export const now = () => new Date(Date.now() + start);

/** The same time in the browser. */
export const setClock = (browser: BrowserContext | Page) =>
  browser.addInitScript((shift) => {
    const { now } = Date;
    const later = () => now() + shift;
    globalThis.Date = new Proxy(Date, {
      construct: (date, given, made) =>
        Reflect.construct(date, given.length ? given : [later()], made),
      get: (date, name) => (name === 'now' ? later : Reflect.get(date, name)),
    });
  }, start);
