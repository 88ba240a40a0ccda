// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { Loader } from '#state/loader.ts';
import { RefreshList } from './refresh-list';

afterEach(cleanup);

test('a failed load never reads "no data", and can be tried again', async () => {
  // Read at each call of the loader's function, so the same loader can fail first and succeed
  // later.
  let connected = false;
  const children = new Loader(async (_day: string): Promise<string[]> => {
    if (!connected) throw new Error('No connection');
    return [];
  });
  render(
    <RefreshList from={children} rows={[]} keyOf={(row: string) => row}>
      {(row) => row}
    </RefreshList>,
  );
  void children.load('today');
  const retry = await screen.findByRole('button', { name: 'Thử lại' });
  expect(screen.queryByText('Không có dữ liệu')).toBeNull();
  // Must come before the click, since the retry runs the loader's function again.
  connected = true;
  fireEvent.click(retry);
  expect(await screen.findByText('Không có dữ liệu')).toBeTruthy();
});

// There is one row here although nothing was read. Counting rows alone would take the list for a
// filled one, so the error state has to decide.
test('a total that stands among the rows hides no failed load', async () => {
  const children = new Loader(() => Promise.reject(new Error('No connection')));
  render(
    <RefreshList from={children} rows={['Total: 0']} keyOf={(row: string) => row}>
      {(row) => row}
    </RefreshList>,
  );
  void children.load('today');
  expect(await screen.findByRole('button', { name: 'Thử lại' })).toBeTruthy();
});

function showRows(first: readonly string[]) {
  const from = new Loader(async () => null);
  // Set by hand instead of loaded, so that these tests can draw rows without waiting.
  from.value = null;
  const show = (rows: readonly string[]) => (
    <RefreshList from={from} rows={rows} keyOf={(row) => row}>
      {(row) => row}
    </RefreshList>
  );
  const { container, rerender } = render(show(first));
  const isMoved = () => container.querySelector('[data-moved]') !== null;
  // Draws into the same container with the same loader, so that the list compares the new rows
  // with those before.
  return { show: (rows: readonly string[]) => rerender(show(rows)), isMoved };
}

test('a tap on what stood there before the first rows hits none of them', () => {
  const { show, isMoved } = showRows([]);
  expect(isMoved()).toBe(false);
  // The empty list has no keys, so its first key is undefined. The new keys begin with false, and
  // that difference already counts as a move.
  show(['An']);
  expect(isMoved()).toBe(true);
});

test('taps count while rows out of sight find their places', () => {
  // Nothing has a height here, so only the first row is in sight.
  const { show, isMoved } = showRows(['An', 'Bình', 'Chi']);
  // Both orders compare as false and 'An', because 'Chi' and 'Bình' swap out of sight. The order
  // after this one puts 'Chi' where 'An' stood.
  show(['An', 'Chi', 'Bình']);
  expect(isMoved()).toBe(false);
  show(['Chi', 'An', 'Bình']);
  expect(isMoved()).toBe(true);
});
