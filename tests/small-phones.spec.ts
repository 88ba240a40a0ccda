/*
 * Plays clumsy taps on a screen of 320 by 568: one that lands between a button and the tabs, and a
 * second one on a question that has just opened. Each time the test looks at what the school has
 * received or still holds, not only at the page. The bill it picks is the school's own object, so
 * its paid amount shows at once whether a payment was cancelled.
 */
import { type Bill, billsOf } from '../sample-school/fees/fee-book';
import { expect, test } from './app';
import { atRest, button, sheet, takesTaps, tap, top } from './on-screen';

test.use({ viewport: { width: 320, height: 568 } });

test('a thumb that misses, or taps twice, sends nothing and takes nothing away', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('manager');
  await page.goto('/');
  // What goes to all teachers ends where the tabs begin.
  await button(page, 'Gửi thông báo GV').evaluate((remind) => {
    remind.style.scrollMarginBottom = '70px';
    remind.scrollIntoView({ block: 'end' });
  });
  await takesTaps(page);
  const { x = 0, y = 0, width = 0 } = (await button(page, 'Trang chủ').boundingBox()) ?? {};
  // Aims 12 pixels above the tab, by bare coordinates, so nothing corrects the miss.
  await page.touchscreen.tap(x + width / 2, y - 12);
  await tap(page, 'Tính năng');
  expect(school.log.filter(({ path }) => path.includes('Notification'))).toEqual([]);

  await tap(page, 'Bán trú');
  const photo = button(top(page), /^Ảnh đã chọn/);
  await photo.waitFor();
  await takesTaps(page);
  // Without force it would wait for ever where something else would take the tap.
  await photo.tap({ force: true });
  await expect(page.getByRole('dialog', { name: 'Xem hình ảnh' })).toBeVisible();

  const paidInPart = ({ paid, remaining, period }: Bill) =>
    paid > 0 && remaining > 0 && period.monthsAgo === 0;
  const bill = billsOf(school.schools[0]).find(paidInPart);
  if (!bill) throw new Error('Nobody has paid a part');
  await page.goto('/');
  await page.getByText('Quản lý thu').first().tap();
  await tap(page, /^Tháng 10 /);
  await top(page).getByRole('searchbox').fill(bill.child.FullName);
  await tap(top(page), new RegExp(`^${bill.child.FullName}`));
  // A busy machine takes its time between two taps.
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  // Animations run ten times slower: one of 300 ms takes 3 seconds.
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.1 });
  await tap(top(page), 'Hủy thu tiền');
  const answer = button(sheet(page), 'Hủy thu tiền');
  await atRest(answer);
  await takesTaps(page);
  const place = await answer.boundingBox();
  // A touch at a point skips the checks that a locator's tap makes, as a hasty second tap would.
  await page.touchscreen.tap((place?.x ?? 0) + 40, (place?.y ?? 0) + 20);
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 });
  // A question that was answered would move away.
  await atRest(answer);
  expect(bill.paid).toBeGreaterThan(0);
  await answer.tap();
  // Only the deliberate tap cancels, which brings the paid amount down to 0.
  await expect.poll(() => bill.paid).toBe(0);
});
