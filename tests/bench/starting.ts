import type { Page } from '@playwright/test';
import { onPhone } from './phone';

/** When the home's head and the tabs below it stand there, by the page's own clock. */
const frameTime = () =>
  document.querySelector('h1') && document.querySelector('nav button') && performance.now();

/** When the first card has its figures. */
const figuresTime = () =>
  [...document.querySelectorAll('[aria-busy=false]')].some(
    (card) => !card.querySelector('span[aria-hidden]') && /\d/.test(card.textContent ?? ''),
  ) && performance.now();

/**
 * Milliseconds of each start of somebody who is signed in and was here before. Browsers keep a
 * script compiled only once it has run a few times.
 */
export function laterStarts(account: string, starts: number) {
  const phone = { account, slowLine: true, keepsFiles: true };
  return onPhone(phone, async ({ page, startAgain }) => {
    const times = [await start(page)];
    // Some files come only after the first page has had the line for itself.
    await page.waitForTimeout(6000);
    await page.close();
    while (times.length < 3 + starts) {
      const next = await startAgain();
      times.push(await start(next));
      await next.waitForTimeout(1000);
      await next.close();
    }
    return times.slice(3);
  });
}

async function start(page: Page) {
  await page.goto('/', { waitUntil: 'commit' });
  const frame = await page.waitForFunction(frameTime);
  const figures = await page.waitForFunction(figuresTime);
  return { frame: Number(await frame.jsonValue()), figures: Number(await figures.jsonValue()) };
}
