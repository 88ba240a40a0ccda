// Prints how the app does on a cheap phone with a slow line, beside the bounds it keeps to.
import { rmSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { buildPage } from '../build-page';
import { scriptOfFeatures } from './features';
import { closePhone, firstPaint, onPhone } from './phone';
import { longestWorkOnScroll } from './scrolling';
import { laterStarts } from './starting';
import { heldMemory, tapToChange, tapToNew } from './tapping';

const KB = 1024;
/**
 * Keyed by the words of the report, so two reports under the same words would leave the later one.
 * The rows stand in the order in which they were first reported.
 */
const figures: Record<string, { measured: string; bound: string; kept: boolean }> = {};

function report(what: string, measured: number, bound: number, unit = '') {
  // Two decimals are for reading. The comparison below takes the unrounded number, so 1.4004
  // against 1.4 prints as 1.4 beside 1.4 and still isn't kept. NaN is at most nothing, so a figure
  // that could not be taken counts as not kept.
  const text = (value: number) => `${Math.round(value * 100) / 100} ${unit}`.trim();
  figures[what] = { measured: text(measured), bound: text(bound), kept: measured <= bound };
}

/** Seven visits are enough to tell a chance from the rule. */
async function middleOf(visit: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  // One visit after the other: side by side they would take the processor from each other.
  while (results.length < 7) results.push(await visit());
  return middle(results);
}

function middle(results: number[]): number {
  // Index 3 is the middle of exactly seven: 9, 1, 5, 3, 7, 2, 8 sorts to 1, 2, 3, 5, 7, 8, 9 and
  // gives 5. Whoever calls this with a list of their own has to bring seven; fewer than four give
  // NaN.
  return results.toSorted((a, b) => a - b)[3] ?? Number.NaN;
}

/** Milliseconds from opening the address until something shows. */
function coldStart(files: string, sign: (page: Page) => Locator): Promise<number> {
  return middleOf(() =>
    onPhone({ files, slowLine: true }, async ({ page }) => {
      // Goes on as soon as the answer begins, without waiting for the page to load. The time comes
      // from the page's own clock, so waiting for the sign doesn't lengthen it.
      await page.goto('/', { waitUntil: 'commit' });
      await sign(page).waitFor();
      return firstPaint(page);
    }),
  );
}

const signInForm = (page: Page) => page.getByRole('textbox').first();

const emptyPage = await buildPage('tests/bench/empty.html');
/**
 * The measure for the ratios below. With an empty page of 1,000 ms, a bound of 0.75 allows 750 ms.
 */
const empty = await coldStart(emptyPage, (page) => page.getByText('Xin chào'));
const signIn = await coldStart('dist', signInForm);
console.log(`Empty page ${Math.round(empty)} ms, sign-in screen ${Math.round(signIn)} ms`);
report('sign-in screen, cold start, times the empty page', signIn / empty, 1.4);

await onPhone({}, async ({ page, scriptBytes }) => {
  await page.goto('/');
  await signInForm(page).waitFor();
  // Read as soon as the form stands there; scripts that finish later are not in it.
  report('script until the sign-in screen shows', scriptBytes() / KB, 130, 'KB');
});

for (const account of ['teacher', 'newer', 'manager']) {
  // Seven, because middle() takes the fourth of the sorted times.
  const starts = await laterStarts(account, 7);
  const frame = middle(starts.map((start) => start.frame));
  // Hides the table of the same name within this loop; report() still writes to the outer one.
  const figures = middle(starts.map((start) => start.figures));
  console.log(
    `Later start of "${account}": ${Math.round(frame)} ms, figures ${Math.round(figures)} ms`,
  );
  report(`later start of "${account}", times the empty page`, frame / empty, 0.75);
  report(`first figures of "${account}", times the empty page`, figures / empty, 1.1);

  await onPhone({ account }, async ({ page, scriptBytes }) => {
    await page.goto('/');
    await page.getByRole('heading').first().waitFor();
    report(`script until the home of "${account}" shows`, scriptBytes() / KB, 190, 'KB');
  });

  const features = Object.entries(await scriptOfFeatures(account));
  // Sorted from the largest down. If no feature was measured, the name is empty and NaN makes the
  // row one that isn't kept.
  const [largest, bytes] = features.toSorted(([, a], [, b]) => b - a)[0] ?? ['', Number.NaN];
  report(`script until "${largest}" of "${account}" shows, the largest`, bytes / KB, 200, 'KB');
}

const components = await buildPage('app/gallery.html');
let elements = 0;
const longestWork = await middleOf(() =>
  onPhone({ files: components }, async ({ page }) => {
    await page.goto('/?show=lists');
    // The lists below the first one take longer to come, and would disturb it.
    const firstChildren = page.getByText('Nguyễn Bảo An 1', { exact: true });
    // More than one list begins with this child. The second one standing there means that a list
    // below the first has come too.
    await firstChildren.nth(1).waitFor();
    const longest = await longestWorkOnScroll(firstChildren.first());
    // Counted after the scrolling, with what it has drawn. Each visit overwrites the number, so
    // the last one is reported.
    elements = await page.locator('*').count();
    return longest;
  }),
);
report('1,000 children: elements in the page', elements, 1500);
report('1,000 children: longest work while scrolling', longestWork, 50, 'ms');

const openAttendance = async (page: Page) => {
  await page.getByRole('button', { name: 'Điểm danh', exact: true }).first().tap();
  await page.getByRole('article').first().waitFor();
};

await onPhone({ account: 'newer' }, async ({ page }) => {
  await page.goto('/');
  await openAttendance(page);
  const absent = page.getByRole('button', { name: 'Nghỉ học', exact: true });
  const unmarked = page.getByRole('article').filter({ has: absent }).first();
  // The locator is looked up anew in each of the seven turns and gives the first card that still
  // has the button. The handle then holds on to that very element, even when it no longer matches
  // after the tap.
  const mark = async () => tapToChange(await unmarked.elementHandle(), 'Đi học');
  report('a tap on "arrived" until the row has changed', await middleOf(mark), 100, 'ms');
});

const firstRows = await middleOf(() =>
  onPhone({ account: 'newer', slowLine: true }, async ({ page }) => {
    await page.goto('/');
    // For the home itself and for what is fetched ahead.
    await page.waitForTimeout(12_000);
    return tapToNew(page, 'Điểm danh', 'article');
  }),
);
report("slow line: from a feature's tile to its first rows", firstRows, 500, 'ms');

await onPhone({ account: 'newer' }, async ({ page }) => {
  await page.goto('/');
  let after60 = 0;
  for (let visit = 0; visit < 100; visit++) {
    // Taken before visit 60 begins, when visits 0 to 59 are over. What the first pages load and
    // keep is thus in both sides of the ratio.
    if (visit === 60) after60 = await heldMemory(page);
    await openAttendance(page);
    await page.goBack();
    // The page that closes stays for a moment; the next round must not begin beside it.
    await page.locator('#root > section').nth(1).waitFor({ state: 'detached' });
  }
  report('memory after 100 pages, times that after 60', (await heldMemory(page)) / after60, 1.1);
});

await onPhone({ account: 'newer' }, async ({ page, school }) => {
  await page.goto('/');
  await page.getByRole('button', { name: /^Đánh giá tháng/ }).tap();
  await page
    .getByRole('button', { name: /tiêu chí/ })
    .first()
    .tap();
  await page.getByRole('textbox').waitFor();
  school.faults.add({ path: 'evaluation-result', delay: 300, times: 100 });
  const next = async () => {
    // Lies before the tap that starts the clock, so this second isn't in the figure.
    await page.waitForTimeout(1000);
    return tapToNew(page, 'Sau', 'textarea');
  };
  report('from one child to the next, each read in 300 ms', await middleOf(next), 200, 'ms');
});

await onPhone({ account: 'face' }, async ({ page }) => {
  await page.goto('/');
  await openAttendance(page);
  await page.getByRole('button', { name: 'Điểm danh đến', exact: true }).last().tap();
  const recognise = async () => {
    // The time is taken here. What follows only puts the camera back for the next turn, with the
    // dialog gone so that the next one counts as new.
    const time = await tapToNew(page, 'Chụp ảnh', '[role=dialog]');
    await page.getByRole('dialog').getByRole('button', { name: 'Chụp lại' }).tap();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    return time;
  };
  report('from the shutter to the children on the photo', await middleOf(recognise), 500, 'ms');
});

await closePhone();
// Both folders were made for this run by buildPage; the app's own build stays.
for (const folder of [emptyPage, components]) rmSync(folder, { recursive: true });
console.table(figures);
