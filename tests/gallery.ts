import { rmSync } from 'node:fs';
import { test as base, expect, type Page } from '@playwright/test';
import { createSampleSchool } from '../sample-school';
import { serveFiles } from '../server/files';
import { buildPage } from './build-page';
import { serve, settings } from './serve';

export { expect };

interface Fixtures {
  /** The folder of components that the test opens. */
  show: string;
  /** What the content security policy has kept from happening: nothing, or the test fails. */
  forbidden: string[];
}

/** The shared components, built and served as the app is. */
export const test = base.extend<Fixtures, { gallery: string }>({
  show: ['', { option: true }],

  gallery: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads what a fixture needs from it
    async ({}, use) => {
      const outDir = await buildPage('app/gallery.html');
      const { baseURL, close } = await serve(
        createSampleSchool({ children: 20 }),
        serveFiles(outDir, settings),
      );
      await use(baseURL);
      close();
      rmSync(outDir, { recursive: true });
    },
    { scope: 'worker' },
  ],

  forbidden: [
    async ({ page, gallery, show }, use) => {
      const forbidden: string[] = [];
      page.on('console', (message) => {
        if (message.text().includes('Content Security Policy')) forbidden.push(message.text());
      });
      await page.goto(`${gallery}/?show=${show}`);
      await use(forbidden);
      expect(forbidden).toEqual([]);
    },
    { auto: true },
  ],
});

/** Moves one finger, and leaves it on the glass where it ends. */
export async function drag(page: Page, from: [number, number], to: [number, number]) {
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove', x: number, y: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] });
  await touch('touchStart', ...from);
  for (let step = 1; step <= 10; step++) {
    const along = (start: number, end: number) => start + ((end - start) * step) / 10;
    await touch('touchMove', along(from[0], to[0]), along(from[1], to[1]));
  }
  // A finger that rests before it lifts throws nothing further.
  await page.waitForTimeout(150);
  return () => session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
