import { rmSync } from 'node:fs';
import { test as base, expect } from '@playwright/test';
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
