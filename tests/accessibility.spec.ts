import { AxeBuilder } from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { FAMILY } from '../sample-school/data/names';
import { expect, test } from './app';
import { takesTaps, top } from './on-screen';

test.use({ children: 60, contextOptions: { reducedMotion: 'reduce' } });

/** What is no fault here. */
const exceptions = [
  // The colours of the school's brand and of a child's states are given.
  'color-contrast',
  // A page fills the phone from its title to its end: there is nothing to skip.
  'region',
  // Browsers let the keyboard scroll a list that holds nothing to press.
  'scrollable-region-focusable',
];

async function faultsOf(page: Page) {
  // Without frames the older way finds the same in half the time.
  const axe = new AxeBuilder({ page }).setLegacyMode().disableRules(exceptions);
  const { violations } = await axe.analyze();
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
}

async function expectNoFaults(page: Page, place: string) {
  await expect(page.locator('[aria-busy=true]')).toHaveCount(0);
  // Rows that have just come are out of sight, and so without names, until they are measured.
  await expect.poll(() => faultsOf(page), place).toEqual([]);
}

/** Anybody: who stands in a list is another question each day. */
const child = new RegExp(`(${FAMILY.join('|')}) \\p{Lu}`, 'u');
const period = /tháng \d+/;

const areas = [
  {
    user: 'teacher',
    paths: [
      ['Dặn thuốc'],
      ['Tin nhắn', child],
      ['Điểm danh'],
      ['Nhận xét', child],
      ['Đánh giá', period, child],
      ['Hồ sơ trẻ', child],
      ['Sức khỏe', period],
    ],
  },
  {
    user: 'newer',
    tab: 'Tính năng',
    paths: [
      ['Điểm danh'],
      ['Dặn thuốc'],
      ['Đơn xin nghỉ'],
      ['Tin nhắn', 'Soạn tin'],
      ['Bán trú'],
      ['Lịch hoạt động'],
      ['Nhận xét', child],
      ['Hồ sơ trẻ', child],
      ['Nhận diện trẻ', child],
      ['Đánh giá', period, child],
      ['Chấm công'],
      ['Thông báo'],
    ],
  },
  {
    user: 'manager',
    tab: 'Tính năng',
    paths: [
      ['Điểm danh'],
      ['Dặn thuốc'],
      ['Nhận xét', child],
      ['Đơn xin nghỉ'],
      ['Tin nhắn', child],
      ['Bán trú'],
      ['Hồ sơ trẻ', child],
      ['Nhận diện trẻ'],
      ['Chấm công'],
      ['Thông báo'],
    ],
    lastTab: 'Quản lý thu',
  },
];

for (const { user, tab, paths, lastTab } of areas) {
  test(`${user}: every control has a name and a place`, async ({ page, signIn }) => {
    await signIn(user);
    await page.goto('/');
    await expectNoFaults(page, 'home');
    if (tab) await page.getByRole('navigation').getByRole('button', { name: tab }).tap();
    for (const path of paths) {
      for (const [depth, name] of path.entries()) {
        await takesTaps(page);
        await top(page).getByRole('button', { name }).first().tap();
        await expect(page.locator('#root > section')).toHaveCount(depth + 2);
        await expectNoFaults(page, path.slice(0, depth + 1).join(' > '));
      }
      for (const _ of path) await page.getByRole('button', { name: 'Quay lại' }).last().tap();
      await expect(page.locator('#root > section')).toHaveCount(1);
    }
    if (lastTab) {
      await page.getByRole('button', { name: lastTab }).tap();
      await expectNoFaults(page, lastTab);
    }
  });
}

test('the keyboard goes on where it left a page', async ({ page, signIn }) => {
  await signIn('teacher');
  await page.goto('/');
  const opener = page.getByRole('button', { name: 'Hồ sơ trẻ' });
  await opener.focus();
  await page.keyboard.press('Enter');
  await expect(top(page).getByRole('heading', { name: 'Hồ sơ trẻ' })).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(top(page).getByRole('button', { name: 'Quay lại' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(opener).toBeFocused();
});
