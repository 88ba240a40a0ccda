// Prints how the app does on a cheap phone with a slow line, beside the bounds it keeps to.
import { rmSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { buildPage } from '../build-page';
import { closePhone, onPhone } from './phone';
import { longestWorkOnScroll } from './scrolling';

const KB = 1024;
const figures: Record<string, { measured: string; bound: string; kept: boolean }> = {};

function report(what: string, measured: number, bound: number, unit = '') {
  const text = (value: number) => `${Math.round(value * 100) / 100} ${unit}`.trim();
  figures[what] = { measured: text(measured), bound: text(bound), kept: measured <= bound };
}

/** Milliseconds from opening the address until something shows, the middle one of seven visits. */
async function coldStart(files: string, sign: (page: Page) => Locator): Promise<number> {
  const times: number[] = [];
  for (let visit = 0; visit < 7; visit++) {
    await onPhone({ files, slowLine: true }, async ({ page }) => {
      await page.goto('/', { waitUntil: 'commit' });
      await sign(page).waitFor();
      times.push(await page.evaluate(() => performance.now()));
    });
  }
  return times.toSorted((a, b) => a - b)[3] ?? Number.NaN;
}

const signInForm = (page: Page) => page.getByRole('textbox').first();

const emptyPage = await buildPage('tests/bench/empty.html');
const empty = await coldStart(emptyPage, (page) => page.getByText('Xin chào'));
const signIn = await coldStart('dist', signInForm);
console.log(`Empty page ${Math.round(empty)} ms, sign-in screen ${Math.round(signIn)} ms`);
report('sign-in screen, cold start, times the empty page', signIn / empty, 1.4);

await onPhone({}, async ({ page, scriptBytes }) => {
  await page.goto('/');
  await signInForm(page).waitFor();
  report('script until the sign-in screen shows', scriptBytes() / KB, 130, 'KB');
});

for (const account of ['teacher', 'newer', 'manager']) {
  await onPhone({ account }, async ({ page, scriptBytes }) => {
    await page.goto('/');
    await page.getByRole('heading').first().waitFor();
    report(`script until the home of "${account}" shows`, scriptBytes() / KB, 190, 'KB');
  });
}

const components = await buildPage('app/gallery.html');
await onPhone({ files: components }, async ({ page }) => {
  await page.goto('/?show=lists');
  const firstChild = page.getByText('Nguyễn Bảo An 1', { exact: true }).first();
  await firstChild.waitFor();
  const longest = await longestWorkOnScroll(firstChild);
  report('1,000 children: longest work while scrolling', longest, 50, 'ms');
  report('1,000 children: elements in the page', await page.locator('*').count(), 1500);
});

await closePhone();
for (const folder of [emptyPage, components]) rmSync(folder, { recursive: true });
console.table(figures);
