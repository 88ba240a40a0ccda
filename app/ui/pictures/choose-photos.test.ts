/*
 * Checks which of the chosen files `choosePhotos` gives back and what it tells the user, with the
 * picker and the shrinking replaced.
 */
import { expect, test, vi } from 'vitest';
import { browserPhotos } from '#platform/photos.ts';
import { Layers } from '../layers';
import { Cover } from '../overlays/cover';
import { Toasts } from '../overlays/toasts';
import { choosePhotos } from './choose-photos';

// A name that starts with "broken" plays a file that can't be read; others pass unchanged.
vi.mock('./jpeg/shrink', () => ({
  async shrinkPhoto(photo: File) {
    if (photo.name.startsWith('broken')) throw new Error('Unreadable');
    return photo;
  },
}));

test.each([
  ['a b', 'a b', undefined],
  ['a b c d', 'a b c', 'Chỉ được chọn tối đa 3 ảnh'],
  ['a broken b', 'a b', 'Ảnh này không đọc được, cô vui lòng chọn ảnh khác'],
  ['', '', undefined],
])('of the chosen photos "%s" come "%s"', async (names, expected, told) => {
  // Splitting an empty text gives one empty name, which has to become no file at all: the user has
  // left the picker.
  const files = names.split(' ').flatMap((name) => (name ? new File(['…'], name) : []));
  vi.spyOn(browserPhotos, 'choose').mockResolvedValue(files);
  const app = { layers: new Layers(), toasts: new Toasts(), cover: new Cover() };
  // The source is given, so no sheet asks for it.
  const photos = await choosePhotos(app, { max: 3, from: 'library' });
  expect(photos.map(({ name }) => name).join(' ')).toBe(expected);
  expect(app.toasts.toast?.text).toBe(told);
  expect(app.cover.visible).toBe(false);
});
