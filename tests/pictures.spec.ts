/*
 * Checks how photos are chosen, cut, viewed and removed and how the camera is used, on components
 * shown by the gallery. Where the result is an image, the tests read its size or pixels inside the
 * page. The camera tests put their own getUserMedia in place of the browser's, to watch each track
 * or to let the first opening fail. Waits for a file chooser or a download begin before the click
 * that causes them.
 */
import type { Page } from '@playwright/test';
import { drag, expect, test } from './gallery';
import { tap, tapTwice } from './on-screen';

// One after the other, so that the components are built only once.
test.describe.configure({ mode: 'default' });
test.use({ show: 'pictures' });

/** A camera's photo with a red edge at its top, that tells to be turned to the right. */
async function cameraPhoto(page: Page) {
  // The bytes leave the page as a plain array of numbers, which evaluate can hand over, and become
  // a Buffer again below.
  const bytes = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000);
    const context = canvas.getContext('2d');
    if (!context) throw new Error('No canvas');
    context.fillStyle = 'blue';
    context.fillRect(0, 0, 4000, 3000);
    context.fillStyle = 'red';
    context.fillRect(0, 0, 4000, 1000);
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' });
    return [...new Uint8Array(await jpeg.arrayBuffer())];
  });
  const turnRight =
    'ffe1 0022 457869660000 4d4d002a00000008 0001 0112000300000001 00060000 00000000';
  // Decoding hex stops at the first character that is no hex digit, so the spaces have to go
  // first.
  const tag = Buffer.from(turnRight.replaceAll(' ', ''), 'hex');
  const jpeg = Buffer.from(bytes);
  // A JPEG has to begin with the two bytes of its start marker, so the tag goes in right after
  // them.
  return Buffer.concat([jpeg.subarray(0, 2), tag, jpeg.subarray(2)]);
}

test('a camera photo is chosen, made upright and cut to a square, which a failed save leaves', async ({
  page,
}) => {
  const buffer = await cameraPhoto(page);
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Choose' }).click();
  await page.getByRole('button', { name: 'Tải lên từ điện thoại' }).click();
  await (await chooser).setFiles({ name: 'IMG_1.jpg', mimeType: 'image/jpeg', buffer });
  const photo = page.getByRole('dialog').locator('img').last();
  // The natural width is 0 until the image has loaded, hence the polling.
  await expect
    .poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(1440);

  const save = page.getByRole('button', { name: 'Lưu ảnh đại diện' });
  await save.click();
  await expect(page.getByText('Có lỗi xảy ra, vui lòng thử lại')).toBeVisible();
  // Saves what the failed try has left in the dialog, without choosing the photo again.
  await save.click();
  // Who left now would not see the new picture.
  await page.keyboard.press('Escape');
  const avatar = page.getByRole('article', { name: 'One photo' }).locator('img[data-loaded]');
  const corners = await avatar.evaluate((image: HTMLImageElement) => {
    const { naturalWidth: width, naturalHeight: height } = image;
    const context = new OffscreenCanvas(width, height).getContext('2d');
    context?.drawImage(image, 0, 0);
    // Looks at one pixel, 9 from the top and 9 from a side. JPEG shifts colours a little, so red
    // above 200 is enough.
    const isRed = (x: number) => (context?.getImageData(x, 9, 1, 1).data[0] ?? 0) > 200;
    return { width, height, left: isRed(9), right: isRed(width - 9) };
  });
  // The red third lies along the top of 4000 by 3000. Turned to the right it becomes the right
  // third of 3000 by 4000, and the square keeps it there. Not turned, both corners would be red;
  // turned the other way, only the left one.
  expect(corners).toEqual({ width: 1440, height: 1440, left: false, right: true });
});

test('photos are swiped and saved, and a pull down closes them', async ({ page }) => {
  await page
    .getByRole('article', { name: 'Photo strip' })
    .getByRole('button', { name: 'Xem ảnh 4' })
    .click();
  const viewer = page.getByRole('dialog', { name: 'Xem hình ảnh' });
  await expect(viewer.getByText('4/6')).toBeVisible();
  // What comes sooner is taken for the second of two quick taps.
  await page.waitForTimeout(400);
  // Starts at photo 4, so two swipes to the left reach 5 and 6. The steps give the page several
  // moves to follow instead of one jump.
  for (const counter of ['5/6', '6/6']) {
    await page.mouse.move(330, 400);
    await page.mouse.down();
    await page.mouse.move(60, 400, { steps: 5 });
    await page.mouse.up();
    await expect(viewer.getByText(counter)).toBeVisible();
  }
  const download = page.waitForEvent('download');
  await viewer.getByRole('button', { name: 'Tải ảnh về máy' }).click();
  expect((await download).suggestedFilename()).toMatch(/^image_\d{6}_\d{6}\.jpg$/);
  await expect(viewer.getByText('Tải hình ảnh thành công')).toBeVisible();
  // The overlay of the download takes a moment to go.
  await expect(async () => {
    // The whole pull is repeated until the viewer goes. The short timeout below lets a pull that
    // did nothing be followed soon by another.
    const release = await drag(page, [200, 300], [200, 600]);
    await release();
    await expect(viewer).toBeHidden({ timeout: 1000 });
  }).toPass();
});

test('the second of two quick taps takes no other photo away', async ({ page }) => {
  // The page's clock stands still at 1000, so both taps fall in the same instant for the app,
  // however slow the test is.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  const form = page.getByRole('article', { name: 'Photos of a form' });
  // The place is measured before the first tap, so the second one hits whatever has moved there.
  await tapTwice(form.getByRole('button', { name: 'Xóa ảnh' }).first());
  await expect(form.locator('img')).toHaveCount(1);
});

test('the keyboard leads through the photos, and back to where it came from', async ({ page }) => {
  const opener = page
    .getByRole('article', { name: 'Photo strip' })
    .getByRole('button', { name: 'Xem ảnh 4' });
  await opener.press('Enter');
  const viewer = page.getByRole('dialog', { name: 'Xem hình ảnh' });
  // The arrow key below goes to whatever has the focus, so the focus has to be on something that
  // holds the shown photo.
  await expect(viewer.locator(':focus').getByRole('group', { name: '4/6' })).toBeVisible();
  await page.keyboard.press('ArrowRight');
  await expect(viewer.getByText('5/6')).toBeVisible();
  await viewer.getByRole('button', { name: 'Sau' }).press('Enter');
  await expect(viewer.getByText('6/6')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(viewer).toBeHidden();
  await expect(opener).toBeFocused();
});

test('the camera shows, takes and lets go', async ({ page }) => {
  const setHidden = (hidden: boolean) =>
    page.evaluate((value) => {
      // An own property of the document hides the browser's getter. It is configurable because the
      // second call defines it again.
      Object.defineProperty(document, 'hidden', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, hidden);
  // Every camera that was opened, to see that none stays on.
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    // Bound, as the browser's function works only on its mediaDevices object.
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    const tracks: MediaStreamTrack[] = [];
    // Kept on the window, so that later calls of evaluate find the same live tracks.
    Object.assign(window, { tracks });
    mediaDevices.getUserMedia = async (wishes) => {
      const stream = await open(wishes);
      tracks.push(...stream.getTracks());
      return stream;
    };
  });
  const states = () =>
    page.evaluate(() =>
      (window as unknown as { tracks: MediaStreamTrack[] }).tracks.map((track) => track.readyState),
    );
  const shutter = page.getByRole('button', { name: 'Chụp ảnh' });

  await page.getByRole('button', { name: 'Camera' }).click();
  await expect(shutter).toBeEnabled();
  await setHidden(true);
  // One track so far, and hiding the page has ended it. Showing the page again opens a second.
  expect(await states()).toEqual(['ended']);
  await setHidden(false);
  await expect(shutter).toBeEnabled();

  const live = page.locator('video');
  await expect.poll(() => live.evaluate((video: HTMLVideoElement) => video.videoWidth)).toBe(1920);
  await shutter.click();
  const photo = page.getByRole('img', { name: 'Ảnh vừa chụp' });
  await expect
    .poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(1920);
  await page.getByRole('button', { name: 'Chụp lại' }).click();
  await expect(photo).toBeHidden();
  await expect.poll(() => live.evaluate((video: HTMLVideoElement) => video.paused)).toBe(false);

  await shutter.click();
  await page.getByRole('button', { name: 'Sử dụng ảnh này' }).click();
  // Two tracks in all: one from before the page was hidden, one from after. Taking the photo again
  // has opened no third.
  await expect.poll(states).toEqual(['ended', 'ended']);
});

test('a camera that another app has taken is tried again with a tap', async ({ page }) => {
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    mediaDevices.getUserMedia = async () => {
      // The replacement is an own property that covers the browser's method. Deleting it at the
      // first call brings that method back, so just one opening fails.
      Reflect.deleteProperty(mediaDevices, 'getUserMedia');
      throw new DOMException('', 'NotReadableError');
    };
  });
  const live = page.locator('video');
  const shows = () =>
    expect.poll(() => live.evaluate((video: HTMLVideoElement) => video.videoWidth)).toBe(1920);
  await page.getByRole('button', { name: 'Camera' }).click();
  await tap(page, 'Thử lại');
  await shows();
  // Browsers send this event when a source ends by itself, not when the page calls stop(), so the
  // test sends it.
  await live.evaluate(({ srcObject }: HTMLVideoElement) =>
    (srcObject as MediaStream).getTracks()[0]?.dispatchEvent(new Event('ended')),
  );
  // The only lens comes back as it was.
  await tap(page, 'Đổi camera');
  await shows();
  await expect(live).not.toHaveAttribute('data-mirrored');
});
