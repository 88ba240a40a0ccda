import type { Locator, Page } from '@playwright/test';

/** The page that lies on top of the others. */
export const top = (page: Page) => page.locator('#root > section').last();

/** The dialog or sheet that is open, the last one opened. */
export const sheet = (page: Page) => page.getByRole('dialog').last();

export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true }).first();

export const tap = (place: Page | Locator, name: string | RegExp) => button(place, name).tap();
