// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { PhotoPicker } from './photo-picker';

// Replaces the real encoding, which needs a browser's canvas. Files come back unchanged, so their
// names can be compared; a name starting with "broken" rejects.
vi.mock('../jpeg/shrink', () => ({
  async shrinkPhoto(photo: File) {
    if (photo.name.startsWith('broken')) throw new Error('Unreadable');
    return photo;
  },
}));

const files = (...names: string[]) => names.map((name) => new File(['…'], name));
const namesIn = (photos: File[]) => photos.map(({ name }) => name);

test('photos come in the order of choosing, up to the limit', async () => {
  const finish = vi.fn();
  const picker = new PhotoPicker(3, finish);
  await picker.add(files('a', 'b'));
  await picker.add(files('c', 'd'));
  expect(picker.signs.toasts.toast?.text).toBe('Chỉ được chọn tối đa 3 ảnh');
  // With a, b and c chosen the limit of 3 is reached and d was dropped. Removing a makes room for
  // e, which goes to the end.
  picker.remove(picker.choices[0]?.id ?? 0);
  await picker.add(files('e'));
  picker.confirm();
  expect(namesIn(finish.mock.lastCall?.[0])).toEqual(['b', 'c', 'e']);
});

test('a photo that cannot be read is told and left out; the others stay', async () => {
  const picker = new PhotoPicker(5, vi.fn());
  await picker.add(files('a'));
  await picker.add(files('broken', 'b'));
  expect(namesIn(picker.photos)).toEqual(['a', 'b']);
  // The unreadable choice has to leave the list, since a choice without a photo counts as still
  // being read.
  expect(picker.isReading).toBe(false);
  expect(picker.signs.toasts.toast?.kind).toBe('error');
});

test('a single photo is given at once, an unreadable one is not', async () => {
  const finish = vi.fn();
  const picker = new PhotoPicker(1, finish);
  // The failed photo also gives its only place back; otherwise a would find no room.
  await picker.add(files('broken'));
  expect(finish).not.toHaveBeenCalled();
  await picker.add(files('a'));
  expect(namesIn(finish.mock.lastCall?.[0])).toEqual(['a']);
});
