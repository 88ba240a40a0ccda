// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Layers } from '../layers';
import { pickDateRange } from './pick-date-range';
import { pickDay } from './pick-day';

/**
 * Shared by all the tests here: the pickers put their sheets on it, and Stack draws whatever lies
 * there.
 */
const layers = new Layers();
const Stack = observer(() =>
  layers.stack.map(({ id, content }) => <Fragment key={id}>{content}</Fragment>),
);

// Only Date is faked, so the real timers go on and the waiting queries can still poll. Today is 13
// March 2024 in each test.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 13, 9) });
  render(<Stack />);
});
afterEach(() => {
  vi.useRealTimers();
  cleanup();
});

/**
 * Waits for the button, as a sheet appears only after Stack has rendered again.
 */
const day = (name: string) => screen.findByRole('button', { name });

test('a day within the bounds is picked; the chosen, a closed and those beyond are not', async () => {
  const picked = vi.fn();
  const options = {
    value: new Date(2024, 2, 12),
    min: new Date(2024, 2, 5),
    max: new Date(2024, 2, 20),
    isClosed: (date: Date) => date.getDay() === 0,
  };
  // The callback runs only once the sheet resolves, so it tells whether any tap so far counted as
  // a pick.
  const pick = pickDay(layers, options).then(picked);
  fireEvent.click(await day('Thứ 2, ngày 04/03/2024'));
  fireEvent.click(await day('Thứ 3, ngày 12/03/2024'));
  fireEvent.click(await day('Chủ nhật, ngày 17/03/2024'));
  fireEvent.click(await day('Thứ 5, ngày 21/03/2024'));
  // Lets a promise that is already settled reach its callback; without it the check below could
  // pass too early.
  await Promise.resolve();
  expect(picked).not.toHaveBeenCalled();
  fireEvent.click(await day('Thứ 4, ngày 20/03/2024'));
  await pick;
  // The last day is itself within the bounds.
  expect(picked).toHaveBeenCalledWith(new Date(2024, 2, 20));
});

// 2021 lies outside the nine months around today, so this needs the calendar window built around
// the value.
test('a day of years ago shows in its own month', async () => {
  const pick = pickDay(layers, { value: new Date(2021, 8, 1) });
  fireEvent.click(await day('Thứ 5, ngày 09/09/2021'));
  expect(await pick).toEqual(new Date(2021, 8, 9));
});

// A week after 30 March is 6 April, past the last day, so the focus stops at 4 April.
test('the arrow keys lead into the next month and no further than the last day', async () => {
  void pickDay(layers, { value: new Date(2024, 2, 30), max: new Date(2024, 3, 4) });
  const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document, { key });
  (await day('Thứ 7, ngày 30/03/2024')).focus();
  press('ArrowDown');
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByLabelText(/04\/04/)));
  expect(screen.getByText('Tháng 4')).toBeTruthy();
});

test('a range resolves with both its days, untouched ones as they were', async () => {
  // The hours matter: toEqual would fail if an untouched day came back as midnight.
  const range = { start: new Date(2024, 2, 12, 8), end: new Date(2024, 2, 14, 8) };
  const pick = pickDateRange(layers, range);
  expect(await day('Từ ngày: 12/03/2024')).toBeTruthy();
  fireEvent.click(await screen.findByText('Xác nhận'));
  expect(await pick).toEqual(range);
});
