/*
 * Tries the components in a gallery, where `show` picks the group of examples that a test needs.
 * Many examples write down what a component has told them, such as a chosen tab with its number of
 * taps, and the tests read that text next to positions and focus. Places are often measured before
 * a gesture and touched again by their coordinates, to hit whatever lies there by then. Where the
 * gap between two taps matters, the page's clock is stopped and moved on by hand.
 */
import { drag, expect, test } from './gallery';
import { atRest, tapTwice } from './on-screen';

// One after the other, so that the components are built only once.
test.describe.configure({ mode: 'default' });

test.describe('texts', () => {
  test.use({ show: 'texts' });

  test('text from outside keeps a few tags, and runs nothing', async ({ page, forbidden }) => {
    const example = page.getByRole('article', { name: 'Text from outside' });
    const shown = example.locator('[data-shown] > div');
    // Expected on each link, also on one that has lost its address.
    const outside = 'target="_blank" rel="noreferrer"';
    // Left is what is typed in, right the markup that must come out. Browsers skip blanks before
    // an address and tabs inside it, so " java\tscript:" would run like "javascript:" and has to
    // lose its address too. Tags left open come back closed, and the table with a tbody, because
    // the HTML parser adds them.
    const cases = {
      '<p>Họp <b>phụ huynh</b><br>lúc 8h</p>': '<p>Họp <b>phụ huynh</b><br>lúc 8h</p>',
      '<a href="https://a.vn">a</a>': `<a href="https://a.vn" ${outside}>a</a>`,
      '<a href="tel:0912">gọi</a>': `<a href="tel:0912" ${outside}>gọi</a>`,
      '<a href="javascript:alert(1)">a</a>': `<a ${outside}>a</a>`,
      '<a href=" java\tscript:alert(1)">b</a>': `<a ${outside}>b</a>`,
      '<a href="intent://a#Intent;end">c</a>': `<a ${outside}>c</a>`,
      '<h2>Thực đơn</h2><table><tr><td rowspan="2">Thứ 2<td>Cháo</table>':
        '<h2>Thực đơn</h2><table><tbody><tr><td rowspan="2">Thứ 2</td><td>Cháo</td></tr></tbody></table>',
      '<dl><dt>Sáng<dd>Thể dục</dl><hr><center>Vẽ</center>':
        '<dl><dt>Sáng</dt><dd>Thể dục</dd></dl><hr><center>Vẽ</center>',
      'd<script>alert(1)</script><style>*{display:none}</style>': 'd',
      '<b onclick="alert(1)" style="position:fixed" class="x" id="y">e</b>': '<b>e</b>',
      'f<img src=x onerror=alert(1)><iframe src="//a.vn"></iframe>': 'f',
    };
    for (const [html, text] of Object.entries(cases)) {
      await example.getByRole('textbox').fill(html);
      // The text is drawn a moment after it is filled in. No two neighbouring cases expect the
      // same markup, so the result of the one before can't pass for this one.
      await expect.poll(() => shown.innerHTML()).toBe(text);
    }
    // The browser also complains of handlers and styles that it only read and never applied.
    forbidden.length = 0;
  });
});

test.describe('writing', () => {
  test.use({ show: 'fields' });

  test('a tap on a marked word tells where it stands, wherever the text has moved it', async ({
    page,
  }) => {
    const example = page.getByRole('article', { name: 'Marked words' });
    const field = example.getByRole('textbox', { name: 'Nhận xét' });
    await field.fill('Bé ngoan');
    // The height with a single line, to see below that the field has grown with its text.
    const { height: low = 0 } = (await field.boundingBox()) ?? {};
    await field.fill(`${'Bé ngoan, ăn hết suất.\n'.repeat(20)}Bé ngoang lắm`);
    expect((await field.boundingBox())?.height).toBeGreaterThan(low * 4);
    const word = example.locator('mark').first();
    await word.scrollIntoViewIfNeeded();
    const { x = 0, y = 0, width = 0 } = (await word.boundingBox()) ?? {};
    // Beside the word, to the right of its end: this must report nothing.
    await page.touchscreen.tap(x + width + 20, y + 5);
    await expect(example.getByText('Đã chạm:')).toHaveText('Đã chạm:');
    await page.touchscreen.tap(x + width / 2, y + 5);
    // Each of the 20 lines has 23 characters with its line break, which makes 460. "Bé " adds 3,
    // so the six letters of the word stand from 463 to 469.
    await expect(example.getByText('Đã chạm:')).toHaveText('Đã chạm: ngoang (463–469)');
    await field.press('Control+End');
    await field.pressSequentially(' chau chuốt');
    // The way to the marked word at the cursor without a finger. The text ended at 473; after the
    // blank the ten new characters begin at 474.
    await field.press('Alt+ArrowDown');
    await expect(example.getByText('Đã chạm:')).toHaveText('Đã chạm: chau chuốt (474–484)');
  });

  test('a measured value keeps the cursor, and "next" leads to the following one', async ({
    page,
  }) => {
    const example = page.getByRole('article', { name: 'Measured' });
    const height = example.getByRole('textbox', { name: 'Chiều cao' });
    await height.fill('');
    await height.pressSequentially('12.56');
    await height.press('Home');
    await height.pressSequentially('1a0');
    // Of "12.56" the field has kept "12,5". The "1" and the "0" then went in at the front and the
    // letter was dropped. Had the cursor jumped to the end after a key, the 0 would stand
    // elsewhere.
    await expect(height).toHaveValue('1012,5');
    await height.press('Enter');
    // Typed without choosing a field, so it lands wherever Enter has led.
    await page.keyboard.type('20');
    await expect(example.getByRole('textbox', { name: 'Cân nặng' })).toHaveValue('20');
  });

  test('a title gives way to a search, and comes back without it', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Title that turns into a search' });
    await example.getByRole('button', { name: 'Tìm kiếm' }).click();
    // Nobody has tapped into the field: the search has to take the focus by itself, or the next
    // keys would be lost.
    await expect(example.getByRole('searchbox')).toBeFocused();
    await page.keyboard.type('Na');
    await expect(example.getByText('Tìm: Na')).toBeVisible();
    await example.getByRole('button', { name: 'Quay lại' }).click();
    await expect(example.getByRole('heading', { name: 'Chấm ăn' })).toBeVisible();
    // Nothing after the colon: leaving the search has also emptied it.
    await expect(example.getByText('Tìm:')).toHaveText('Tìm:');
  });
});

test.describe('lists', () => {
  test.use({ show: 'lists' });

  test('a list follows the finger, and is read again as long as it takes', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Page by page' });
    const row = example.getByText('Nguyễn Bảo An 1', { exact: true });
    await row.scrollIntoViewIfNeeded();
    const { x = 0, y = 0 } = (await row.boundingBox()) ?? {};
    const release = await drag(page, [x, y], [x, y + 140]);
    // The finger is still down, 140 pixels below where it began, and the list has followed by half
    // of that. Rounding may cost less than half a pixel.
    await expect.poll(async () => (await row.boundingBox())?.y).toBeCloseTo(y + 70, 0);
    await release();
    await expect(example.locator('[data-refreshing]')).toBeVisible();
    // Still busy after 700 ms: the sign stays for as long as the reading takes, rather than
    // flashing up on release.
    await page.waitForTimeout(700);
    await expect(example.locator('[data-refreshing]')).toBeVisible();
    await expect(example.locator('[data-refreshing]')).toBeHidden();
    await expect.poll(async () => (await row.boundingBox())?.y).toBeCloseTo(y, 0);
  });

  test('the next page comes when she scrolls on, and not by itself', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Page by page' });
    await example.evaluate((element) => element.scrollIntoView({ block: 'end' }));
    // The wheel turns whatever lies below the mouse, so the mouse has to be over the list first.
    await example.getByText('Nguyễn Bảo An 1', { exact: true }).hover();
    await page.mouse.wheel(0, 10_000);
    await expect(example.getByText('Đỗ Quang Huy 20', { exact: true })).toBeInViewport();
    // Three seconds without a gesture. A list that went on to fetch and follow its own end would
    // have carried child 20 out of sight.
    await page.waitForTimeout(3000);
    await expect(example.getByText('Đỗ Quang Huy 20', { exact: true })).toBeInViewport();
  });

  test('of a thousand children only those in sight are drawn', async ({ page }) => {
    const example = page.getByRole('article', { name: '1,000 children in groups' });
    await example.getByText('Nguyễn Bảo An 1', { exact: true }).hover();
    // Far more than the list is long, so it stops at its end.
    await page.mouse.wheel(0, 1_000_000);
    await expect(example.getByText('Đỗ Quang Huy 1000')).toBeInViewport();
    // Even a single element for each child would make a thousand.
    expect(await example.locator('*').count()).toBeLessThan(500);
  });

  test('the head of a group stays in sight, and folds what lies below it', async ({ page }) => {
    const example = page.getByRole('article', { name: '1,000 children in groups' });
    await example.getByText('Nguyễn Bảo An 1', { exact: true }).hover();
    await page.mouse.wheel(0, 4000);
    const head = (name: string) => example.getByRole('button', { name, exact: true }).first();
    await expect(head('Mầm 2')).toBeInViewport();
    await head('Mầm 2').tap();
    // Folding takes away the rows under the finger, but the head that was tapped must not go with
    // them. The next head moves up into sight.
    await expect(head('Mầm 2')).toBeInViewport();
    await expect(head('Mầm 3')).toBeInViewport();
  });

  test('children stay chosen while others are searched, and come in the order of choosing', async ({
    page,
  }) => {
    const example = page.getByRole('article', { name: 'Choose children' });
    const sheet = page.getByRole('dialog', { name: 'Nhận xét tất cả' });
    const end = (name: string) => sheet.getByRole('button', { name, exact: true });
    await example.getByRole('button', { name: 'All at first' }).click();
    await sheet.getByRole('button', { name: 'Bỏ chọn tất cả (30)' }).click();
    // With nobody chosen the button carries no number; hence the exact name.
    await expect(end('Nhận xét')).toBeDisabled();
    for (const name of ['Phạm Ngọc Diệp', 'Trần Gia Hân']) {
      // Written without accents, as one does in a hurry.
      const plain = name.normalize('NFD').replace(/\p{M}/gu, '');
      // Decomposed, an accent is a mark of its own and can be dropped: "Phạm Ngọc Diệp" is
      // searched as "pham ngoc diep". The second search replaces the first, so the child chosen
      // before may be out of the list by then.
      await sheet.getByRole('searchbox').fill(plain.toLowerCase());
      await sheet.getByRole('checkbox', { name }).first().click();
    }
    await end('Nhận xét (2)').click();
    // In the order in which they were ticked.
    await expect(example.getByText('Phạm Ngọc Diệp, Trần Gia Hân')).toBeVisible();
  });

  test('during a search one button chooses and drops those who are found, nobody else', async ({
    page,
  }) => {
    await page.getByRole('button', { name: 'All at first' }).click();
    const sheet = page.getByRole('dialog', { name: 'Nhận xét tất cả' });
    await sheet.getByRole('searchbox').fill('gia han');
    await expect(sheet.getByRole('checkbox')).toHaveCount(5);
    await sheet.getByRole('button', { name: 'Bỏ chọn tất cả (5)' }).click();
    // All 30 were chosen at first. Dropping the 5 who are found leaves 25, and choosing them again
    // makes 30; the children outside the search keep their ticks.
    await expect(sheet.getByRole('button', { name: 'Nhận xét (25)' })).toBeVisible();
    await sheet.getByRole('button', { name: 'Chọn tất cả' }).click();
    await expect(sheet.getByRole('button', { name: 'Nhận xét (30)' })).toBeVisible();
  });
});

test.describe('overlays', () => {
  test.use({ show: 'overlays' });

  test('the second of two quick taps answers no question, and closes none', async ({ page }) => {
    await page.clock.install({ time: 0 });
    // From here the page's time stands still, so the taps below fall into the same moment as the
    // one that opens the dialog.
    await page.clock.pauseAt(1000);
    const example = page.getByRole('article', { name: 'Dialogs' });
    await example.getByRole('button', { name: 'Confirm' }).tap();
    const no = page.getByRole('dialog').getByRole('button', { name: 'Không' });
    const { x = 0, y = 0 } = (await no.boundingBox()) ?? {};
    // One tap on "Không" and one beside the dialog. Either would close it if it were taken.
    await page.touchscreen.tap(x + 20, y + 20);
    await page.touchscreen.tap(20, 20);
    // After 350 ms the dialog takes answers again. The "true" below comes from this tap, so the
    // early ones have answered nothing.
    await page.clock.runFor(350);
    await page.getByRole('dialog').getByRole('button', { name: 'Đồng ý' }).tap();
    await expect(example.getByText('true')).toBeVisible();
  });

  test('the second of two quick taps beside an overlay hits nothing below it', async ({ page }) => {
    // Without its movement an overlay is out of the way at once.
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.clock.install({ time: 0 });
    await page.clock.pauseAt(1000);
    for (const name of ['Choice', 'Confirm', 'Menu']) {
      const opener = page.getByRole('button', { name, exact: true });
      // Measured before the overlay covers it; the last tap goes to this place.
      const { x = 0, y = 0 } = (await opener.boundingBox()) ?? {};
      await opener.tap();
      await expect(page.getByRole('dialog')).toBeVisible();
      // Long enough that the next tap counts as a new one and closes the overlay.
      await page.clock.runFor(350);
      await page.touchscreen.tap(20, 20);
      await page.clock.runFor(300);
      // 300 ms after the closing tap, where the opener lies. Were it to get through, the overlay
      // would open again.
      await page.touchscreen.tap(x + 20, y + 20);
      // Gives an overlay that was opened by mistake the time to show itself.
      await page.clock.runFor(1000);
      await expect(page.getByRole('dialog')).toHaveCount(0);
    }
  });

  test('the second of two quick taps hits nothing either when a busy phone takes it late', async ({
    page,
  }) => {
    const opener = page.getByRole('button', { name: 'Choice', exact: true });
    const { x = 0, y = 0 } = (await opener.boundingBox()) ?? {};
    await opener.tap();
    // A trial only waits until the button could be tapped: by then the overlay has come to rest
    // and covers the page.
    await page.getByRole('dialog').getByRole('button', { name: 'Đóng' }).tap({ trial: true });
    // Not awaited yet: the listeners have to be in place before the first tap, and the answer
    // comes only with the second.
    const second = page.evaluate(
      () =>
        new Promise((hit) => {
          const work = () => {
            const end = performance.now() + 500;
            while (performance.now() < end);
          };
          const once = { once: true };
          const follow = () => {
            // Runs after the click has been handled and then keeps the page busy for half a
            // second, so the second tap waits in line.
            setTimeout(work);
            // Tells the test that the first tap has arrived, so that the second can follow while
            // the page is busy.
            console.log('closes');
            const tell = ({ target }: Event) =>
              hit((target as Element).closest('button')?.textContent);
            // Added during the click of the first tap, whose own pointerdown is over, so this
            // hears the second.
            document.addEventListener('pointerdown', tell, once);
          };
          document.addEventListener('click', follow, once);
        }),
    );
    const closes = page.waitForEvent('console', (message) => message.text() === 'closes');
    await page.touchscreen.tap(20, 20);
    await closes;
    await page.touchscreen.tap(x + 20, y + 20);
    // No button lay under the second tap. Had it reached the opener, its text would stand here.
    expect(await second).toBeUndefined();
  });

  test('a tap beside a sheet and a pull throw away nothing that was typed', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Sheets' });
    const sheet = page.getByRole('dialog', { name: 'Phản hồi' });
    const field = sheet.getByRole('textbox', { name: 'Nội dung' });
    const open = async () => {
      await example.getByRole('button', { name: 'Fields' }).tap();
      await field.tap();
      await expect(field).toBeFocused();
    };
    await open();
    // With the field in focus, the first tap beside the sheet only takes the focus away. The next
    // one closes it, as nothing has been typed.
    await page.touchscreen.tap(20, 20);
    await expect(field).not.toBeFocused();
    await page.touchscreen.tap(20, 20);
    await expect(sheet).toBeHidden();

    await open();
    await field.fill('Cô nhận thông tin');
    await page.touchscreen.tap(20, 20);
    await page.touchscreen.tap(20, 20);
    const { y = 0 } = (await sheet.boundingBox()) ?? {};
    // The drag gives back a function that lifts the finger, called here at once. The sheet is
    // pulled down almost to the lower edge and has to return to the same height.
    await (await drag(page, [195, y + 10], [195, 840]))();
    await expect.poll(async () => (await sheet.boundingBox())?.y).toBe(y);
    await expect(field).toHaveValue('Cô nhận thông tin');
    // The button for it does close the sheet, with text in it too.
    await sheet.getByRole('button', { name: 'Đóng' }).tap();
    await expect(sheet).toBeHidden();

    await open();
    await sheet.getByRole('button', { name: 'Dạ vâng' }).tap();
    await page.touchscreen.tap(20, 20);
    await page.touchscreen.tap(20, 20);
    // Can only be tapped if the two taps before have left the sheet open: an answer chosen by a
    // button is kept like one that was typed.
    await sheet.getByRole('button', { name: 'Đóng' }).tap();
  });

  test('the answers of a sheet stay in sight while the keyboard is open', async ({ page }) => {
    await page.getByRole('button', { name: 'Fields' }).tap();
    const sheet = page.getByRole('dialog', { name: 'Phản hồi' });
    // Leaves about as much height as a keyboard would.
    await page.setViewportSize({ width: 390, height: 340 });
    for (const name of ['Ghi chú', 'Nội dung']) {
      await sheet.getByRole('textbox', { name }).focus();
      // Half a field is enough, since a tall one may not fit above the answers; the button below
      // has to be seen whole.
      await expect(sheet.getByRole('textbox', { name })).toBeInViewport({ ratio: 0.5 });
      await expect(sheet.getByRole('button', { name: 'Gửi' })).toBeInViewport({ ratio: 1 });
    }
  });
});

test.describe('tabs', () => {
  test.use({ show: 'tabs' });

  test('a page is reached by a swipe, a tap and the keyboard', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Two tabs' });
    const news = example.getByRole('tab', { name: 'Tin tức' });
    const board = example.getByRole('tab', { name: 'Bảng tin' });
    await expect(example.getByRole('tabpanel')).toHaveAccessibleName('Tin tức');
    // The second page isn't drawn before somebody goes there.
    await expect(example.getByText('Bài viết 1')).toHaveCount(0);

    const { x = 0, y = 0 } = (await example.getByText('Tin 3').boundingBox()) ?? {};
    // To the left by 260 pixels, with the finger still down until release.
    const release = await drag(page, [x + 300, y], [x + 40, y]);
    await release();
    await expect(board).toHaveAttribute('aria-selected', 'true');
    await expect(example.getByText('Bài viết 1')).toBeInViewport();
    // The swipe has chosen the tab, but doesn't count as a tap on it.
    await expect(example.getByText('board, 0 taps')).toBeVisible();

    await news.click();
    await expect(example.getByText('Tin 1', { exact: true })).toBeInViewport({ ratio: 1 });
    await expect(example.getByText('Bài viết 1')).not.toBeInViewport();
    // By now the pages have had time to move. The movement that a tap sets off must not choose or
    // count once more.
    await page.waitForTimeout(300);
    await expect(example.getByText('news, 1 taps')).toBeVisible();

    // The arrow only moves the focus; Enter chooses the tab.
    await news.press('ArrowRight');
    await page.keyboard.press('Enter');
    await expect(example.getByText('Bài viết 1')).toBeInViewport();
    // The page that was left is still in the document, but out of reach for keyboard and taps.
    await expect(example.getByRole('tabpanel', { name: 'Tin tức' })).toHaveAttribute('inert');
  });

  test('the second of two quick taps chooses no tab that the first has brought there', async ({
    page,
  }) => {
    await page.clock.install({ time: 0 });
    await page.clock.pauseAt(1000);
    const example = page.getByRole('article', { name: 'Many tabs' });
    const tab = example.getByRole('tab', { name: 'Dặn thuốc' });
    // The first tap may move the row of tabs and bring a neighbour under the finger. With the
    // clock stopped, the second comes without any time in between.
    await tapTwice(tab);
    await expect(tab).toHaveAttribute('aria-selected', 'true');
  });

  test('a tapped tab stays chosen where its page is slow to move', async ({ page }) => {
    const example = page.getByRole('article', { name: 'Two tabs' });
    await example.getByRole('tablist').evaluate((tabs) => {
      const pages = tabs.nextElementSibling as HTMLElement;
      // Bound to its element, as it is called on its own below.
      const move = pages.scrollTo.bind(pages);
      // Safari tells of a movement when it begins, and draws the first of it later.
      pages.scrollTo = (options?: ScrollToOptions | number) => {
        // The event comes while the old page is still in place; the real movement follows 200 ms
        // later. A component that took the position at this moment for the choice would jump back
        // to the first tab.
        pages.dispatchEvent(new Event('scroll'));
        setTimeout(() => move(options as ScrollToOptions), 200);
      };
    });
    await example.getByRole('tab', { name: 'Bảng tin' }).click();
    await expect(example.getByText('Bài viết 1')).toBeInViewport({ ratio: 1 });
    // One tap and no second choice, in spite of the early event.
    await expect(example.getByText('board, 1 taps')).toBeVisible();
  });
});

test.describe('dates', () => {
  test.use({ show: 'dates' });

  test('a month is left by a swipe or an arrow', async ({ page }) => {
    const example = page.getByRole('article', { name: "A child's month" });
    const title = example.getByText(/^Tháng/);
    const first = await title.textContent();
    // Looked up by the name of the first month, so it finds the grid again only when that month is
    // back.
    const grid = example.getByRole('grid', { name: first ?? '' });
    await grid.scrollIntoViewIfNeeded();
    const { x = 0, y = 0 } = (await grid.boundingBox()) ?? {};
    const release = await drag(page, [x + 320, y + 100], [x + 40, y + 100]);
    await release();
    await expect(title).not.toHaveText(first ?? '');
    await example.getByRole('button', { name: 'Trước' }).click();
    await expect(title).toHaveText(first ?? '');
    await expect(grid).toBeInViewport();

    // Back again before the next month has come.
    await atRest(grid);
    // Clicked from inside the page with one frame in between, sooner than two taps from outside
    // would come. The first turn is still moving when the second one calls it back.
    await example.evaluate(async (element) => {
      for (const name of ['Sau', 'Trước']) {
        element.querySelector<HTMLElement>(`[aria-label="${name}"]`)?.click();
        await new Promise(requestAnimationFrame);
      }
    });
    await atRest(grid);
    // The two turns have cancelled each other, and the view hasn't stopped halfway or at the
    // neighbour.
    await expect(grid).toBeInViewport();
  });

  test('a wheel turns to the row that is clicked, and by one with each notch of a mouse', async ({
    page,
  }) => {
    await page.clock.setFixedTime('2025-10-15');
    // The page has to start anew to take the fixed date as today.
    await page.reload();
    await page.getByRole('article', { name: 'Pick a month' }).getByRole('button').tap();
    const sheet = page.getByRole('dialog');
    const done = sheet.getByRole('button', { name: 'Xác nhận' });
    await done.tap({ trial: true });
    // The sheet must have stopped moving, or the measured places below would be wrong.
    await atRest(done);
    // A locator's own click would first scroll the wheel.
    const click = async (row: string) => {
      const { x = 0, y = 0 } = (await sheet.getByText(row, { exact: true }).boundingBox()) ?? {};
      await page.mouse.click(x + 10, y + 10);
    };
    const value = (name: string) => sheet.getByRole('spinbutton', { name });
    await click('Tháng 8');
    await expect(value('Tháng')).toHaveAttribute('aria-valuetext', 'Tháng 8');
    await click('2026');
    for (const year of ['2026', '2027', '2028']) {
      // Waits for the year before the next notch, so that each one is seen to turn by one: three
      // notches lead from 2026 to 2029.
      await expect(value('Năm')).toHaveAttribute('aria-valuetext', year);
      await page.mouse.wheel(0, 100);
    }
    await expect(value('Năm')).toHaveAttribute('aria-valuetext', '2029');
    await done.tap();
    await expect(page.getByText('8/2029')).toBeVisible();
  });

  test('the second of two quick taps turns a wheel no further', async ({ page }) => {
    await page.clock.install({ time: new Date('2025-10-15') });
    await page.clock.pauseAt(new Date('2025-10-16'));
    await page.getByRole('article', { name: 'Pick a month' }).getByRole('button').tap();
    const sheet = page.getByRole('dialog');
    await sheet.waitFor();
    // With the clock stopped the sheet moves in only as far as time is given to it.
    await page.clock.runFor(1000);
    // The first tap turns the wheel and brings another month to where the finger is. The second
    // must not choose that one.
    await tapTwice(sheet.getByText('Tháng 11', { exact: true }));
    const month = sheet.getByRole('spinbutton', { name: 'Tháng' });
    await expect(month).toHaveAttribute('aria-valuetext', 'Tháng 11');
  });

  test('the arrows of a sheet stay under the thumb, however many weeks the months have', async ({
    page,
  }) => {
    await page.clock.setFixedTime('2025-10-15');
    await page.reload();
    for (const name of ['Pick a day', 'Pick a range']) {
      await page.getByRole('article', { name }).getByRole('button').tap();
      const sheet = page.getByRole('dialog');
      const back = sheet.getByRole('button', { name: 'Trước' });
      await back.tap({ trial: true });
      await atRest(back);
      // Measured once and tapped five times. If the arrow moved with the height of a month, a
      // later tap would miss it and the title would stay.
      const { x = 0, y = 0 } = (await back.boundingBox()) ?? {};
      // Going back from October 2025. Counted from Monday, June touches six weeks, while July and
      // May touch five.
      for (const month of [9, 8, 7, 6, 5]) {
        await page.touchscreen.tap(x + 20, y + 20);
        await expect(sheet.getByText(new RegExp(`^Tháng ${month}\\b`))).toBeVisible();
      }
      await page.keyboard.press('Escape');
      // Has to be gone before the next example opens its own, as both are looked up as the one
      // dialog on the page.
      await expect(sheet).toHaveCount(0);
    }
  });
});
