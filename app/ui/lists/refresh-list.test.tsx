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
