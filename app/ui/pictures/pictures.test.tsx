// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { Layers } from '../layers';
import { AttachedPhotos } from './attached-photos';
import { Avatar } from './avatar';
import { ChildHeader } from './child-header';
import { PhotoStrip } from './photo-strip';

// Some tests count buttons in the whole document, so what an earlier one rendered must be gone by
// then.
afterEach(cleanup);

const addresses = (count: number) => Array.from({ length: count }, (_, index) => `/${index}.jpg`);

test('a broken picture gives way to the default one until another comes', () => {
  const { container, rerender } = render(<Avatar photo="/broken.jpg" />);
  // Read anew at each call, since both the error and the load change which images there are.
  const shown = () => [...container.querySelectorAll('img')].map((image) => image.src);
  const picture = container.querySelector('img[src$="broken.jpg"]');
  fireEvent.error(picture as Element);
  // A list of exactly one also demands that the broken image has left the tree, not just that
  // another covers it.
  expect(shown()).toEqual([expect.not.stringContaining('broken')]);
  rerender(<Avatar photo="/new.jpg" />);
  fireEvent.load(container.querySelector('img[src$="new.jpg"]') as Element);
  expect(shown()).toEqual([expect.stringContaining('/new.jpg')]);
});

test('a photo that fails is asked for four times more, and when the line is back', () => {
  vi.useFakeTimers();
  const asked = document.createElement('img');
  // A constructor that returns an object yields that object, so each `new Image()` gives the one
  // element that the test watches. An arrow function couldn't be called with `new`.
  vi.stubGlobal('Image', function image() {
    return asked;
  });
  let row = render(<Avatar photo="/late.jpg" />);
  const photo = () => row.container.querySelector('img[src="/late.jpg"]');
  const isAsked = () => asked.getAttribute('src') === '/late.jpg';
  const fail = (image: Element | null) => {
    // Without this the address of the last attempt would stay, and `isAsked` couldn't tell a new
    // attempt from it.
    asked.removeAttribute('src');
    fireEvent.error(image as Element);
  };
  fail(photo());
  // Each pause is twice the one before and counts from the latest failure: after the first,
  // nothing is asked at 499 ms, and the address is set at 500.
  for (const pause of [500, 1000, 2000, 4000]) {
    vi.advanceTimersByTime(pause - 1);
    expect(isAsked()).toBe(false);
    vi.advanceTimersByTime(1);
    expect(isAsked()).toBe(true);
    fail(asked);
  }
  row.unmount();
  row = render(<Avatar photo="/late.jpg" />);
  fail(photo());
  // The failure outlives the unmounted row: a new one with the same address neither waits for
  // another attempt nor keeps the image.
  expect([vi.getTimerCount(), photo()]).toEqual([0, null]);
  fireEvent(window, new Event('online'));
  vi.advanceTimersByTime(500);
  expect(isAsked()).toBe(true);
  fireEvent.load(asked);
  // Failing once more before the row goes checks that unmounting leaves no timer behind.
  fail(photo());
  row.unmount();
  expect(vi.getTimerCount()).toBe(0);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

// Room ends at ten photos, yet a form that already holds twelve still shows each of them.
test.each([
  [9, true],
  [10, false],
  // Two have added some at the same time.
  [12, false],
])('a form shows all %i photos, room for more: %s', (count, hasRoom) => {
  const photos = addresses(count);
  const act = vi.fn();
  render(<AttachedPhotos photos={photos} onAdd={act} onRemove={act} onOpen={act} />);
  expect(screen.getAllByRole('button', { name: 'Xóa ảnh' })).toHaveLength(count);
  expect(screen.queryByRole('button', { name: 'Thêm ảnh' }) !== null).toBe(hasRoom);
});

// Seven photos at four in a row give four buttons and "+3" for the rest; two photos leave the
// third place without a button.
test.each([
  [2, 3, 2, ''],
  [4, 4, 4, ''],
  [7, 4, 4, '+3'],
])('a strip of %i photos, %i in a row', (count, perRow, shown, more) => {
  const { container } = render(
    <PhotoStrip layers={new Layers()} photos={addresses(count)} perRow={perRow} />,
  );
  expect(screen.queryAllByRole('button')).toHaveLength(shown);
  expect(container.textContent).toBe(more);
});

// "Mầm 1" gets "Lớp" before it, while "Lớp Chồi" and "Toàn trường" stay as they are. Without a
// full name the nickname moves up into the title.
test.each([
  [{ fullName: 'Trần An' }, ['Trần An']],
  [{ fullName: 'Trần An', className: 'Mầm 1' }, ['Trần An', 'Lớp Mầm 1']],
  [
    { fullName: 'Trần An', nickname: 'Na', className: 'Lớp Chồi' },
    ['Trần An', 'Bé Na', 'Lớp Chồi'],
  ],
  [{ fullName: '', nickname: 'Na', className: 'Toàn trường' }, ['Bé Na', 'Toàn trường']],
])('the header of a child, %o', (child, texts) => {
  const { container } = render(<ChildHeader {...child} />);
  const [title, ...details] = texts;
  const [first, second] = container.querySelectorAll('p');
  expect(first?.textContent).toBe(title);
  expect([...(second?.children ?? [])].map((text) => text.textContent)).toEqual(details);
});
