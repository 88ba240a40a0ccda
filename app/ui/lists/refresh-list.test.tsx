// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { Loader } from '#state/loader.ts';
import { RefreshList } from './refresh-list';

afterEach(cleanup);

test('a failed load never reads "no data", and can be tried again', async () => {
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
  connected = true;
  fireEvent.click(retry);
  expect(await screen.findByText('Không có dữ liệu')).toBeTruthy();
});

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

test('taps count while rows out of sight find their places', () => {
  const from = new Loader(async () => null);
  from.value = null;
  const show = (rows: readonly string[]) => (
    <RefreshList from={from} rows={rows} keyOf={(row) => row}>
      {(row) => row}
    </RefreshList>
  );
  // Nothing has a height here, so only the first row is in sight.
  const { container, rerender } = render(show(['An', 'Bình', 'Chi']));
  const isMoved = () => container.querySelector('[data-moved]') !== null;
  rerender(show(['An', 'Chi', 'Bình']));
  expect(isMoved()).toBe(false);
  rerender(show(['Chi', 'An', 'Bình']));
  expect(isMoved()).toBe(true);
});
