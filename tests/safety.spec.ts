/*
 * Opens uploaded HTML and SVG at their own address and checks that their text is there but their
 * scripts have not run.
 */
import { expect, test } from './app';

/**
 * A script that ran would leave the id "ran" behind, which the last check looks for.
 */
const script = '<script>document.documentElement.id = "ran"</script>';

for (const [type, content] of [
  ['text/html', `<h1>A page</h1>${script}<img src="" onerror="document.body.id = 'ran'">`],
  ['image/svg+xml', `<svg xmlns="http://www.w3.org/2000/svg"><text>A page</text>${script}</svg>`],
] as const) {
  test(`an uploaded ${type} shows, but runs nothing`, async ({ page, school, baseURL }) => {
    const { FileId } = school.uploads.keep({ file: new File([content], 'a', { type }) }, 1);
    await page.goto(`${baseURL}${school.uploads.addressOf(FileId)}`);
    await expect(page.getByText('A page')).toBeAttached();
    await expect(page.locator('#ran')).toHaveCount(0);
  });
}
