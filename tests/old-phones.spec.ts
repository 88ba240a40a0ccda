/*
 * Opens the features of the app in a browser without certain newer built-ins, to show that the app
 * gets by without them. An init script deletes those built-ins inside the page and lets two others
 * refuse their newer uses. The tests then sign in, walk through the pages and gather errors from
 * the console. The test code runs in Node, so it keeps what the page loses.
 */
import { expect, test } from './app';
import { tap, top } from './on-screen';

/** Leaves the page with what iOS 15.5 and Chrome 102 have. */
function takeAwayTheNewer() {
  // Static functions are deleted from their constructor, methods of instances from the prototype.
  const newer = new Map<object, string[]>([
    [AbortSignal, ['any', 'timeout']],
    [Array, ['fromAsync']],
    [Array.prototype, ['toReversed', 'toSorted', 'toSpliced', 'with']],
    [Map, ['groupBy']],
    [Object, ['groupBy']],
    [Promise, ['try', 'withResolvers']],
    [URL, ['canParse', 'parse']],
    [URLSearchParams.prototype, ['size']],
    [window, ['OffscreenCanvas', 'VideoFrame']],
  ]);
  for (const [object, names] of newer) {
    for (const name of names) Reflect.deleteProperty(object, name);
  }

  const refuse = (isNewer: boolean) => {
    if (isNewer) throw new SyntaxError('Not on old phones');
  };
  // As a proxy it leaves RegExp.prototype and instanceof as they were; only building with new is
  // checked.
  window.RegExp = new Proxy(RegExp, {
    construct(target, [pattern, flags]) {
      // Refuses (?<=a) and (?<!a), but lets a named group such as (?<year>a) pass, as neither =
      // nor ! follows its <.
      refuse(/\(\?<[=!]/.test(String(pattern)));
      return new target(pattern, flags);
    },
  });
  const read = window.createImageBitmap.bind(window);
  window.createImageBitmap = async (image: ImageBitmapSource, options?: ImageBitmapOptions) => {
    // Thrown in an async function, so the caller gets a rejected promise.
    refuse(options?.imageOrientation === 'from-image');
    return read(image, options);
  };
}

test.beforeEach(({ page }) => page.addInitScript(takeAwayTheNewer));

for (const { account, way, features } of [
  {
    account: 'newer',
    way: ['Tính năng'],
    features: {
      'Điểm danh': 'Bé',
      'Dặn thuốc': 'Bé',
      'Đơn xin nghỉ': 'Bé',
      'Tin nhắn': 'Bé',
      'Bán trú': 'Bữa sáng',
      'Lịch hoạt động': 'Thứ 2',
      'Nhận xét': 'Bé',
      'Hồ sơ trẻ': 'Bé',
      'Nhận diện trẻ': 'Bé',
      'Cân đo': 'Cân đo tháng',
      'Đánh giá': 'Đánh giá tháng',
      'Chấm công': 'Chi tiết công',
    },
  },
  { account: 'manager', way: ['Tính năng', 'Quản lý thu'], features: { 'Thu tiền': 'Bé' } },
]) {
  test(`"${account}" signs in and opens each feature`, async ({ page }) => {
    const faults: string[] = [];
    page.on('console', (message) => {
      // Calling a deleted method gives a TypeError, a refused pattern a SyntaxError.
      if (/TypeError|SyntaxError/.test(message.text())) faults.push(message.text());
    });
    await page.goto('/');
    await page.getByLabel('Tên đăng nhập').fill(account);
    await tap(page, 'Đăng nhập');
    await page.getByRole('textbox', { name: 'Mật khẩu', exact: true }).fill('Matkhau1');
    await tap(page, 'Đăng nhập');
    for (const step of way) await tap(page, step);
    for (const [feature, text] of Object.entries(features)) {
      await tap(top(page), new RegExp(`^${feature}`));
      // Two sections are the first page and the feature above it. Without this wait top could
      // still find the first page.
      await expect(page.locator('#root > section')).toHaveCount(2);
      await expect(top(page)).toContainText(text);
      await page.goBack();
      await expect(page.locator('#root > section')).toHaveCount(1);
    }
    expect(faults).toEqual([]);
  });
}

test('a message marks a misspelt word and takes a photo', async ({ page, signIn }) => {
  await signIn('newer');
  await page.goto('/');
  await tap(top(page), /^Tin nhắn/);
  await tap(top(page), 'Soạn tin');
  await tap(top(page), /Bé/);
  await top(page).getByRole('textbox').fill('Con rất nghoan');
  await expect(top(page).locator('mark')).toHaveText('nghoan');
  // Waited for before the tap, or the event could come unheard.
  const chooser = page.waitForEvent('filechooser');
  await tap(top(page), 'Chọn ảnh');
  const buffer = await page.screenshot();
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  await expect(top(page).getByRole('button', { name: 'Xem ảnh 1' })).toBeVisible();
});
