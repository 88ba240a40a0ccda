/*
 * Covers meals and the plan of the day: marking who ate, photos of plates, notes on portions and
 * moving between days. Several tests open a second phone to let two teachers work from lists of
 * different age, and then read the school's records to see whose entry stands. Faults and blocked
 * requests are set up right before the tap they should hit, so that opening the page isn't
 * disturbed.
 */
import type { Page, Route } from '@playwright/test';
import { eatenOn, noteOf } from '../sample-school/meals/meal-days';
import { mealsOn } from '../sample-school/meals/menu';
import { expect, test } from './app';
import { atRest, button, sheet, takesTaps, tap, top } from './on-screen';

// Applies to each test of the file.
test.use({ children: 60 });

async function openFeature(page: Page, name: string) {
  await page.goto('/');
  await page.getByRole('button', { name: 'Tính năng' }).first().tap();
  // The name can occur more than once; the last one is taken.
  await page.getByRole('button', { name }).last().tap();
}

test('a teacher marks who ate, adds photos of the plates and looks at them', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('newer');
  await openFeature(page, 'Bán trú');
  // A locator, not a fixed element: it is looked up again after coming back from the marking page.
  const lunch = top(page).getByRole('listitem').filter({ hasText: 'Bữa trưa' }).first();
  await lunch.waitFor();
  await takesTaps(page);
  // Anywhere beside the photos.
  await lunch.tap({ position: { x: 100, y: 60 } });

  const child = (index: number) => top(page).getByRole('button', { name: 'Có ăn' }).nth(index);
  const counts = () => top(page).getByRole('group', { name: 'Chấm ăn' });
  await expect(counts()).toContainText('Có ăn 0');
  // Waits for a child beyond those tapped below, so the list is surely there.
  await child(4).waitFor();
  await takesTaps(page);
  // Three children are marked as eating, then the one at index 2 is changed to not eating: 3 - 1 =
  // 2 ate and 1 did not. A changed answer must leave the first count.
  for (const index of [1, 2, 3]) await child(index).tap();
  await top(page).getByRole('button', { name: 'Không ăn' }).nth(2).tap();
  await expect(counts()).toContainText('Có ăn 2');
  await expect(counts()).toContainText('Không ăn 1');
  // The first step back closes just the search and returns the focus to its button; the second
  // leaves the page.
  await tap(top(page), 'Tìm kiếm');
  await page.goBack();
  await expect(button(top(page), 'Tìm kiếm')).toBeFocused();
  await page.goBack();
  await expect(lunch).toContainText(/Có ăn 2.*Không ăn 1/);

  school.faults.add({ path: 'UploadMealPictureV2', status: 500 });
  // Listens before the tap that opens the chooser, and is awaited later. Begun after the tap, it
  // could miss the event.
  const chooser = page.waitForEvent('filechooser');
  await lunch.getByRole('button', { name: 'Thêm ảnh' }).tap();
  await tap(sheet(page), 'Tải lên từ điện thoại');
  // A screenshot serves as a real JPEG; both photos have the same content and differ by name.
  const buffer = await page.screenshot({ type: 'jpeg' });
  const photos = ['a.jpg', 'b.jpg'].map((name) => ({ name, mimeType: 'image/jpeg', buffer }));
  await (await chooser).setFiles(photos);
  // The fault spoils one upload, so sending again succeeds without clearing it.
  await lunch.getByRole('button', { name: 'Gửi lại' }).tap();
  await expect(lunch.getByText('Chưa gửi được')).toBeHidden();

  // Opening the last of two photos must start the viewer there, at 2/2, not at the first.
  await lunch.getByRole('button', { name: 'Ảnh đã chọn' }).last().tap();
  const viewer = page.getByRole('dialog').last();
  await expect(viewer).toContainText('2/2');
  await expect(viewer.getByRole('heading', { name: 'Bữa trưa' })).toBeVisible();
  await page.goBack();
  await lunch.getByRole('button', { name: 'Xóa ảnh' }).first().tap();
  await expect(lunch.getByRole('button', { name: 'Ảnh đã chọn' })).toHaveCount(1);
});

test('a corrected mark stays, whatever arrives late and whatever an older list shows', async ({
  page,
  school,
  signIn,
  colleague: openPhone,
}) => {
  await signIn('newer');
  const colleague = await openPhone('newer');
  const answer = (phone: Page, name: string) =>
    top(phone).getByRole('button', { name: `${name} Nguyễn Minh Anh` });
  for (const phone of [page, colleague]) {
    await openFeature(phone, 'Bán trú');
    const lunch = top(phone).getByRole('listitem').filter({ hasText: 'Bữa trưa' }).first();
    await lunch.getByRole('button', { name: 'Chấm ăn' }).tap();
    await answer(phone, 'Có ăn').waitFor();
  }

  // The line breaks at once, while the service takes its time.
  school.faults.add({ path: 'MealLedger', method: 'POST', delay: 2000 });
  // The request goes on to the service, but the phone sees it fail at once. The promise takes over
  // that of route.fetch, so it settles when the delayed answer has come. Cut once, so the next
  // mark gets through.
  const late = new Promise<unknown>((arrived) => {
    const cut = async (route: Route) => {
      arrived(route.fetch());
      await route.abort();
    };
    void page.route('**/MealLedger?*', cut, { times: 1 });
  });
  await answer(page, 'Có ăn').tap();
  await expect(page.getByText('Có lỗi xảy ra')).toBeVisible();
  await answer(page, 'Không ăn').tap();
  // Without this wait the check could pass before the older mark, "Có ăn", is through and could
  // still overwrite the newer one.
  await late;
  const [place] = school.schools;
  const child = place.children.find(({ FullName }) => FullName === 'Nguyễn Minh Anh');
  // Lunch is the second meal of the day.
  const lunch = mealsOn(place, place.today)[1]?.MealId ?? '';
  // Undefined if the child isn't found, which can't pass for the 0 of a child who didn't eat.
  const held = () => child && eatenOn(place, child, place.today, lunch);
  await expect.poll(held).toBe(0);

  // The colleague's list is from before both marks. Her tap must be turned down and show her the
  // present answer instead of replacing it.
  await answer(colleague, 'Có ăn').tap();
  await expect(colleague.getByText(/Minh Anh.*Nội dung đã thay đổi/)).toBeVisible();
  await expect(answer(colleague, 'Không ăn')).toHaveAttribute('aria-pressed', 'true');
  expect(held()).toBe(0);
});

test('a manager to whom the classes could not be told finds hers with another try', async ({
  page,
  school,
  signIn,
}) => {
  // Nine times, so that attempts the app makes by itself fail, too.
  school.faults.add({ path: 'Classrooms/All', status: 500, times: 9 });
  await signIn('manager');
  await openFeature(page, 'Bán trú');
  await tap(top(page), 'Chọn lớp');
  await expect(sheet(page)).toContainText('Có lỗi xảy ra');
  // Must come before the tap, or the rest of the nine would spoil this try as well.
  school.faults.clear();
  await tap(sheet(page), 'Thử lại');
  await tap(sheet(page), 'Chồi 1');
  await top(page).getByRole('textbox', { name: 'Ghi chú' }).fill('25 suất');
  const [place] = school.schools;
  const note = () => noteOf(place, place.classrooms[1]?.ClassroomId ?? '', place.today);
  await expect.poll(note).toBe('25 suất');
});

test('what two teachers note on the portions at once both stands', async ({
  page,
  school: {
    schools: [school],
  },
  signIn,
  colleague: openPhone,
}) => {
  await signIn('newer');
  const colleague = await openPhone('newer');
  const noteOn = (phone: Page) => top(phone).getByRole('textbox', { name: 'Ghi chú' });
  for (const phone of [page, colleague]) {
    await openFeature(phone, 'Bán trú');
    // Both have the empty note on screen before either writes, so the colleague knows nothing of
    // the first text when she sends hers.
    await expect(noteOn(phone)).toHaveValue('');
  }
  const [classroom] = school.classrooms;
  const note = () => noteOf(school, classroom?.ClassroomId ?? '', school.today);
  await noteOn(page).fill('25 suất');
  await expect.poll(note).toBe('25 suất');
  await noteOn(colleague).fill('Bé An kiêng cá');
  // The later note is put on a line of its own below the first and doesn't replace it.
  await expect.poll(note).toBe('25 suất\nBé An kiêng cá');
});

test('the plan of another day is a tap away, and so is today', async ({ page, signIn }) => {
  await signIn('newer');
  await openFeature(page, 'Lịch hoạt động');
  await expect(top(page).getByText('Đón trẻ', { exact: true })).toBeVisible();
  // Disabled while today is the chosen day; it becomes the way back once another is chosen.
  await expect(button(top(page), 'Hôm nay')).toBeDisabled();
  const sunday = button(top(page), /^Chủ nhật/);
  // The strip of days still goes to the chosen one.
  await atRest(sunday);
  await sunday.scrollIntoViewIfNeeded();
  await tap(top(page), /^Chủ nhật/);
  // Either text will do, as a Sunday may count as weekend or just have no plan.
  await expect(top(page).getByText(/Nghỉ cuối tuần|Chưa có lịch hoạt động/)).toBeVisible();
  await tap(top(page), 'Hôm nay');
  await expect(top(page).getByText('Đón trẻ', { exact: true })).toBeVisible();
});
