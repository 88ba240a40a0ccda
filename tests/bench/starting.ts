import type { Page } from '@playwright/test';
import { firstPaint, onPhone } from './phone';

/**
 * Notes when the home's head and the tabs below it stand there, and when the first card has its
 * figures. In the page from the beginning: a question from outside would hold up its start.
 */
const CLOCK = `
  const isFrameThere = () => document.querySelector('h1') && document.querySelector('nav button');
  const hasFigures = (card) =>
    !card.querySelector('span[aria-hidden]') && /\\d/.test(card.textContent);
  window.start = {};
  requestAnimationFrame(function look() {
    if (isFrameThere()) start.frame ??= performance.now();
    if ([...document.querySelectorAll('[aria-busy=false]')].some(hasFigures)) {
      start.figures ??= performance.now();
    } else requestAnimationFrame(look);
  });
`;

/** Until all has come and been drawn, with some time to spare. */
const WHOLE_START = 4000;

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
      await next.close();
    }
    return times.slice(3);
  });
}

async function start(page: Page): Promise<{ frame: number; figures: number }> {
  await page.addInitScript({ content: CLOCK });
  await page.goto('/', { waitUntil: 'commit' });
  await page.waitForTimeout(WHOLE_START);
  const times = await page.evaluate<{ frame: number; figures: number }>('start');
  return { ...times, frame: Math.max(times.frame, await firstPaint(page)) };
}
