import type { Page } from '@playwright/test';
import { onPhone } from './phone';

/** The ways to all features; the classic area has them on its home. */
async function featureButtons(page: Page) {
  await page.goto('/');
  await page.getByRole('navigation').last().waitFor();
  const tab = page.getByRole('navigation').getByRole('button', { name: 'Tính năng', exact: true });
  if (await tab.isVisible()) await tab.tap();
  const buttons = page.locator('#root > section').last().getByRole('button');
  await buttons.filter({ hasText: 'Hồ sơ trẻ' }).waitFor();
  return buttons;
}

/** Compressed bytes of script until the first screen of each feature shows, all told. */
export async function scriptOfFeatures(account: string): Promise<Record<string, number>> {
  const names = await onPhone({ account }, async ({ page }) =>
    (await featureButtons(page)).allTextContents(),
  );
  const sizes: Record<string, number> = {};
  for (const [index, name] of names.entries()) {
    // A name with its count, no figure, day or tab.
    if (!/^\p{Lu}[\p{L} ]{4,17}\d*$/u.test(name)) continue;
    await onPhone({ account }, async ({ page, scriptBytes }) => {
      await (await featureButtons(page)).nth(index).tap();
      const opened = page.locator('#root > section').nth(1).getByRole('heading').first();
      const shows = opened.waitFor({ timeout: 5000 }).then(() => true);
      // Some open a sheet or another tab.
      if (await shows.catch(() => false)) sizes[name] = scriptBytes();
    });
  }
  return sizes;
}
