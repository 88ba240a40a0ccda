import { expect, type Locator, type Page } from '@playwright/test';

/** The page that lies on top of the others. */
export const top = (page: Page) => page.locator('#root > section').last();

/** The dialog or sheet that is open, the last one opened. */
export const sheet = (page: Page) => page.getByRole('dialog').last();

export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true }).first();

/** What still moves when it is tapped is missed, or scrolled elsewhere by the browser's next try. */
export const atRest = (moving: Locator) =>
  moving.evaluate(async (element) => {
    let before = '';
    for (let still = 0; still < 6; still++) {
      await new Promise(requestAnimationFrame);
      const { x, y } = element.getBoundingClientRect();
      if (before !== `${x} ${y}`) still = 0;
      before = `${x} ${y}`;
    }
  });

/** What has just come, or moved, takes no taps; where one fails, the browser's next try swipes its tab. */
export const takesTaps = (page: Page) =>
  expect(page.locator('[data-moved], [class*=coming]')).toHaveCount(0);

/**
 * The app has read what its first page didn't wait for. Call it before the app is opened, where the
 * clock is turned: until then that would begin a new day, or hold up an answer.
 */
export const hasStarted = (page: Page) => page.waitForResponse(/Holidays/);

export async function tap(place: Page | Locator, name: string | RegExp) {
  const wanted = button(place, name);
  await wanted.waitFor();
  await atRest(wanted);
  await takesTaps(wanted.page());
  // Nor does a list that has just scrolled.
  await expect(wanted).not.toHaveCSS('pointer-events', 'none');
  await wanted.tap();
}

/** Taps the link that a frame shows. What still lies over the frame would take the tap unnoticed. */
export async function tapLinkInFrame(page: Page) {
  const frame = page.locator('iframe');
  await atRest(frame);
  const isOnTop = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, y + height / 2) === element;
  };
  await expect.poll(() => frame.evaluate(isOnTop)).toBe(true);
  await frame.contentFrame().getByRole('link').tap();
}

/** Taps a button; gives what lies under the thumb, to be pressed, as soon as the button has gone. */
export async function tapAndStay(button: Locator) {
  await button.scrollIntoViewIfNeeded();
  const next = button.evaluate(async (tapped) => {
    const { x, y, width, height } = tapped.getBoundingClientRect();
    while (tapped.isConnected) await new Promise(requestAnimationFrame);
    const below = document.elementFromPoint(x + width / 2, y + height / 2);
    return below?.closest('button')?.textContent;
  });
  await button.tap();
  return next;
}

/** The thumb stays where it is, whatever the first tap has brought there. */
export async function tapTwice(button: Locator) {
  await button.scrollIntoViewIfNeeded();
  const { x = 0, y = 0, width = 0, height = 0 } = (await button.boundingBox()) ?? {};
  for (let tap = 1; tap <= 2; tap++) {
    await button.page().touchscreen.tap(x + width / 2, y + height / 2);
  }
}
