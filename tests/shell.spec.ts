/*
 * Follows the app as a whole: where it opens, how it goes back through its pages and dialogs, and
 * how it bears damaged storage, odd calls of the host, a new version or a new day. Tests that need
 * a session call signIn before the first goto. Each open page is a section under #root, so one
 * section means that only the first page is left. Several tests change the page's own globals,
 * such as Date or visualViewport, to bring about what a browser can't easily be made to do.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './app';
import { atRest, button, hasStarted, tap, tapLinkInFrame, top } from './on-screen';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

test('without a session the app opens on the sign-in', async ({ page }) => {
  await page.goto('/');
  await expect(page.locator('html')).toHaveAttribute('data-area', 'classic');
});

const areas = [
  {
    account: 'teacher',
    area: 'classic',
    tabs: ['Trang chủ', 'Bảng tin', 'Thông báo', 'Thiết lập'],
  },
  { account: 'newer', area: 'newer', tabs: ['Trang chủ', 'Bảng tin', 'Tính năng'] },
  { account: 'manager', area: 'branch', tabs: ['Trang chủ', 'Bảng tin', 'Tính năng'] },
];
for (const { account, area, tabs } of areas) {
  test(`${account} works in the ${area} area, also after a reload`, async ({
    page,
    signIn,
    host,
  }) => {
    await signIn(account);
    await page.goto('/');
    // The first round sees the app as it was opened, the second as it was reloaded.
    for (const _visit of [1, 2]) {
      await expect(page.locator('html')).toHaveAttribute('data-area', area);
      // Given a list, toHaveText checks the number and the order of the tabs too.
      await expect(page.locator('nav').last().getByRole('button')).toHaveText(tabs);
      await page.reload();
    }
    expect((await host.calls()).map(({ method }) => method)).toContain('AppModeType');
  });
}

test('storage that is damaged, full or forbidden never stops the start', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  await page.addInitScript(() => {
    // The first value is cut off and can't be parsed; the other two parse, but to a string and a
    // number. They have to be written before setItem is replaced, as each write after that throws.
    localStorage.setItem('app.cacheDbOption', '{"LearningTime": ');
    localStorage.setItem('app.classroomAssignment', '"no class"');
    localStorage.setItem('app.cacheHolidayList', '7');
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Thiết lập' })).toBeVisible();
});

test('the first tap of a morning marks nobody for the day before', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('teacher');
  const started = hasStarted(page);
  await page.goto('/');
  await tap(page, 'Điểm danh');
  const arrives = button(top(page), 'Đi học');
  await arrives.waitFor();
  await started;
  await atRest(arrives);
  await page.evaluate(() => {
    // Worked out once, 22 hours ahead, while Date is still the browser's own.
    const morning = Date.now() + 22 * 3600_000;
    globalThis.Date = class extends Date {
      constructor(...given: [number]) {
        // new Date() gives the morning, new Date(5) still gives 5. Date.now is inherited and keeps
        // the real time.
        super(...(given.length > 0 ? given : ([morning] as const)));
      }
    } as DateConstructor;
  });
  // At once: after a while the app would look for the new day by itself.
  await arrives.tap({ noWaitAfter: true });
  // The tap has led back to the first page, and no PUT has reached the school.
  await expect(page.locator('#root > section')).toHaveCount(1);
  expect(school.log.filter(({ method }) => method === 'PUT')).toEqual([]);
});

test('calls of the host that make no sense are ignored; an expired token ends the session', async ({
  page,
  signIn,
  host,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Thiết lập' })).toBeVisible();
  await host.call('NobodyKnowsThis', '1');
  await page.evaluate(() => window.ServiceNative?.onmessage?.({ data: 'no JSON' }));
  await host.call('ActionUpdateToken', 'no JSON');
  await expect(page.getByRole('button', { name: 'Thiết lập' })).toBeVisible();
  await host.call('ExpiredToken', '');
  await expect(page.getByText('Phiên làm việc đã hết hạn. Vui lòng đăng nhập lại')).toBeVisible();
  // Only the user name and the device's id outlive the session. Sorted, so that the order of the
  // keys in storage doesn't matter.
  const left = await page.evaluate(() => Object.keys(localStorage).toSorted());
  expect(left).toEqual(['app.cacheUsername', 'app.deviceId']);
});

test('going back closes the topmost dialog or page, and leaves the app from the first', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  // Gives the history an entry before the app, for the last step back to land on.
  await page.goto('/health');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await tap(page, 'Đăng xuất');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('dialog')).toBeHidden();

  const about = heading(page, 'Thông tin sản phẩm');
  await tap(page, 'Thông tin sản phẩm');
  await tap(page, 'Quay lại');
  await expect(about).toBeHidden();
  // The page was closed by its button, not by the browser. A step forward after that must not keep
  // the next tap from opening it.
  await page.goForward();
  await tap(page, 'Thông tin sản phẩm');
  await expect(about).toBeVisible();

  await page.reload();
  await expect(heading(page, 'Tiện ích của bạn')).toBeVisible();
  await expect(about).toBeHidden();
  // The reload has brought the app back to its home, so a single step back has to leave it,
  // although a page was open before.
  await page.goBack();
  await expect(page).toHaveURL(/health/);
});

test('after a new version, whose server has no old files, the app asks before it starts anew', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  const dialogs = page.waitForResponse(/dialog-view/);
  await page.goto('/');
  // The code of the dialog must have come before the assets are cut off, or the app's own question
  // couldn't be shown.
  await dialogs;
  await page.route('**/assets/**', (route) => route.fulfill({ status: 404 }));
  await tap(page, 'Thiết lập');
  await expect(heading(page, 'Ứng dụng đã có phiên bản mới')).toBeVisible();
  await tap(page, 'Để sau');
  // Putting the question off doesn't settle it: the next try fails as well and asks again.
  await tap(page, 'Thử lại');
  await expect(heading(page, 'Ứng dụng đã có phiên bản mới')).toBeVisible();
  await page.unroute('**/assets/**');
  // The restarted app gets its other files but not the dialog's code, which the last part of the
  // test needs to be absent.
  await page.route('**/dialog-view*', (route) => route.abort());
  const restart = page.waitForEvent('load');
  await tap(page, 'Mở lại');
  await restart;
  await expect(heading(page, 'Tiện ích của bạn')).toBeVisible();

  // Without the code of the question the browser itself asks.
  await page.route('**/assets/**', (route) => route.fulfill({ status: 404 }));
  // Listens before the tap. The dialog has to be dismissed, as an open one holds up the page.
  const question = new Promise((asked) => {
    page.once('dialog', (dialog) => {
      asked(dialog.message());
      return dialog.dismiss();
    });
  });
  await tap(page, 'Thiết lập');
  expect(await question).toContain('Ứng dụng đã có phiên bản mới');
});

test('two quick backs close two pages and keep what was typed below', async ({ page }) => {
  await page.goto('/');
  await page.getByLabel('Tên đăng nhập').fill('twostep');
  await tap(page, 'Đăng nhập');
  const password = page.getByLabel('Mật khẩu', { exact: true });
  await password.fill('Matkhau1');
  await tap(page, 'Đăng nhập');
  await tap(page, 'Thử cách khác');
  await expect(heading(page, 'Chọn cách thức nhận mã')).toBeVisible();
  // Both steps arrive as one popstate, so the app has to close two pages at a single event.
  await page.evaluate(() => history.go(-2));
  await expect(heading(page, 'Xác thực 2 bước')).toBeHidden();
  await expect(password).toHaveValue('Matkhau1');
});

test('going back closes the menu, but not the home below a floating bar', async ({
  page,
  signIn,
}) => {
  await signIn('newer');
  await page.goto('/health');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await expect(page.getByRole('dialog')).toBeVisible();
  // The first press closes the menu, the other two meet the bare home. Each time the depth has to
  // return to 1, or the next press would leave for /health.
  for (const _press of [1, 2, 3]) {
    await page.goBack();
    // No thumb is quicker than the app, but this test would be.
    await expect.poll(() => page.evaluate(() => history.state?.depth)).toBe(1);
  }
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByRole('button', { name: 'Trang chủ' })).toBeVisible();
});

test('after steps inside a frame, going back still closes what lies on top', async ({
  page,
  signIn,
}) => {
  let step = 0;
  // Each load counts one up: the first shows "Bước 1", and its link loads "Bước 2", which adds a
  // step of the frame's own to the history.
  await page.route('/sample/documents/*', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<a href="?${++step}">Bước ${step}</a>` }),
  );
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Thiết lập');
  await tap(page, 'Chính sách lưu trữ video/ảnh');
  await tapLinkInFrame(page);
  await expect(page.frameLocator('iframe').getByRole('link')).toHaveText('Bước 2');
  await tap(page, 'Quay lại');
  // The steps of the frame have to be gone from the history too, before the next page is opened on
  // top.
  await expect.poll(() => page.evaluate(() => history.state)).toEqual({ depth: 1 });
  await tap(page, 'Thông tin sản phẩm');
  await expect(heading(page, 'Thông tin sản phẩm')).toBeVisible();
  await page.goBack();
  await expect(heading(page, 'Thông tin sản phẩm')).toBeHidden();
});

test('what stands at the foot of a page keeps above a keyboard that only covers it', async ({
  page,
  signIn,
}) => {
  await signIn('newer');
  await page.goto('/');
  await tap(top(page), /^Tin nhắn/);
  await tap(top(page), 'Soạn tin');
  await tap(top(page), /Bé/);
  const photos = top(page).getByRole('button', { name: 'Chọn ảnh' });
  const endOfPhotos = async () => {
    const { y = 0, height = 0 } = (await photos.boundingBox()) ?? {};
    return y + height;
  };
  const before = await endOfPhotos();
  // Changes only what the visual viewport tells and leaves the layout alone, as a keyboard does
  // that covers the page. The properties are configurable, since each call defines them anew.
  const leave = (height: number, scale: number) =>
    page.evaluate(
      (seen) => {
        for (const [name, value] of Object.entries(seen)) {
          Object.defineProperty(visualViewport, name, { value, configurable: true });
        }
        visualViewport?.dispatchEvent(new Event('resize'));
      },
      { height, scale },
    );
  await leave(500, 1);
  // At scale 1 with 500 left to see, the button has to end at 500 or above.
  expect(await endOfPhotos()).toBeLessThanOrEqual(500);
  // Zoomed in, she sees less of a page that stays as it is.
  await leave(300, 2);
  // At scale 2 the smaller height comes from zooming, so the button must not be lifted to 300.
  expect(await endOfPhotos()).toBeGreaterThan(400);
  await leave(844, 1);
  expect(await endOfPhotos()).toBe(before);
});

test('a tap that follows at once on going back hits nothing of the page below', async ({
  page,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Nhận xét');
  const row = top(page).getByRole('button', { name: /Bé / }).first();
  // A trial scrolls the row into view and waits until it can be tapped, but doesn't tap. So the
  // place measured next is the one where the real tap lands.
  await row.tap({ trial: true });
  const place = await row.boundingBox();
  await row.tap();
  await expect(top(page).getByRole('textbox', { name: 'Chung' })).toBeVisible();
  // Going back and looking happen in one call, so that no frame is lost on the way between test
  // and page.
  const hits = await page.evaluate(async ({ x, y }) => {
    // This list doesn't change when a page goes, so its last entry stays the page that is being
    // closed.
    const pages = document.querySelectorAll('#root > section');
    const hits = new Set<string | null | undefined>();
    history.back();
    while (pages[pages.length - 1]?.isConnected) {
      hits.add(document.elementFromPoint(x + 10, y + 10)?.closest('button')?.textContent);
      await new Promise(requestAnimationFrame);
    }
    return [...hits];
  }, place ?? { x: 0, y: 0 });
  // Gives undefined where no button lies under the point. A single undefined means that this held
  // in each frame until the page was gone; an empty list would fail, as nothing had been looked
  // at.
  expect(hits).toEqual([undefined]);
});
