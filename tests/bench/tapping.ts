/*
 * Measures from inside the page how long a tap takes to show, and how much memory the page still
 * uses. For a tap, a listener is planted first, then the button is tapped from outside, and at
 * last the time is fetched that the page has noted. The clock starts with the click event itself,
 * so finding the button costs nothing.
 */
import type { ElementHandle, Page } from '@playwright/test';

/** Milliseconds from the tap on a button until the card around it shows another text. */
export async function tapToChange(
  card: ElementHandle<Node> | null,
  button: string,
): Promise<number> {
  if (!card) throw new Error('There is no card left to tap on');
  const tap = await card.evaluateHandle((element) => {
    const before = element.textContent;
    const changed = new Promise<number>((resolve) =>
      document.addEventListener(
        'click',
        async ({ timeStamp }) => {
          while (element.textContent === before) await new Promise(requestAnimationFrame);
          resolve(performance.now() - timeStamp);
        },
        { capture: true, once: true },
      ),
    );
    // Wrapped in an object, because a bare promise would be awaited here, before the tap that
    // fulfils it.
    return { changed };
  });
  await (await card.waitForSelector(`role=button[name="${button}"]`)).tap();
  return tap.evaluate(({ changed }) => changed);
}

/** Milliseconds from the tap on a button until something new stands there, such as a sheet. */
export async function tapToNew(page: Page, button: string, selector: string): Promise<number> {
  const tap = await page.evaluateHandle((wanted) => {
    const before = [...document.querySelectorAll(wanted)].at(-1);
    const shown = new Promise<number>((resolve) =>
      document.addEventListener(
        'click',
        async ({ timeStamp }) => {
          let last = before;
          // With nothing there before the tap, both are undefined, and the first check keeps it
          // waiting. The last match is compared as an element, so new text in the old one doesn't
          // count.
          while (!last || last === before) {
            await new Promise(requestAnimationFrame);
            last = [...document.querySelectorAll(wanted)].at(-1);
          }
          resolve(performance.now() - timeStamp);
        },
        { capture: true, once: true },
      ),
    );
    return { shown };
  }, selector);
  await page.getByRole('button', { name: button, exact: true }).last().tap();
  return tap.evaluate(({ shown }) => shown);
}

/** Bytes that the page holds on to. */
export async function heldMemory(page: Page): Promise<number> {
  const phone = await page.context().newCDPSession(page);
  // Otherwise garbage not yet collected would count as held.
  await phone.send('HeapProfiler.collectGarbage');
  const { usedSize } = await phone.send('Runtime.getHeapUsage');
  await phone.detach();
  return usedSize;
}
