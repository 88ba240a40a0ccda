/*
 * Checks what PaidAmount makes of typed text, and when it lets go of it. The second test changes
 * the chosen periods under one PaidAmount; a plain variable is enough for that, since nothing
 * observes the object and its getters are worked out anew on each read.
 */
import { expect, test } from 'vitest';
import { PaidAmount } from './paid-amount';

const period = (FeeStudentId: string, TotalRemainingAmount: number) => ({
  FeeStudentId,
  TotalRemainingAmount,
});

// The columns are the case, what is due, what is typed, then the expected text, value and
// difference. Where 1000 / 3 is due, typing 333,33 matches the text shown, so the value stays
// unrounded and there is no difference.
test.each<[string, number, string | undefined, string, number | undefined, string?]>([
  ['untouched', 1_500_000, undefined, '1.500.000', 1_500_000],
  ['untouched, with half a đồng', 1500.5, undefined, '1.500,5', 1500.5],
  ['untouched, never rounded', 1_000_000 / 3, undefined, '333.333,33', 1_000_000 / 3],
  ['all that is due', 1_500_000, '1.500.000', '1.500.000', 1_500_000],
  ['all that is due, but for what does not show', 1000 / 3, '333,33', '333,33', 1000 / 3],
  ['more', 500_000, '600.000', '600.000', 600_000, 'Số tiền thừa: 100.000đ'],
  ['less', 1500.5, '1.500', '1.500', 1500, 'Số tiền thiếu: 0,5đ'],
  ['emptied', 500_000, '', '', 0, 'Số tiền thiếu: 500.000đ'],
  ['no number', 500_000, '500,000,000', '500,000,000', undefined],
  ['a price with its unit', 500_000, '500.000đ', '500.000đ', undefined],
  ['thousands in the English way', 500_000, '500,000', '500,000', undefined],
])('an amount: %s', (_case, due, typed, text, value, difference) => {
  const amount = new PaidAmount(() => [period('one', due)]);
  // An emptied field is a case of its own: a test for truth would skip it and leave 500_000
  // instead of 0.
  if (typed !== undefined) amount.type(typed);
  expect([amount.text, amount.value, amount.difference]).toEqual([text, value, difference]);
});

test('what was typed for one period is not taken for another, for several, or once it is paid', () => {
  const [one, other] = [period('one', 300_000), period('other', 450_000)];
  let chosen = [one];
  const amount = new PaidAmount(() => chosen);
  amount.type('100.000');
  chosen = [other];
  expect(amount.value).toBe(450_000);
  chosen = [one, other];
  // Two periods give 300_000 + 450_000, and the typed 100.000 is passed over.
  expect([amount.isOpen, amount.value, amount.difference]).toEqual([false, 750_000, undefined]);
  chosen = [one];
  // Passed over is not forgotten: with the same period and the same amount due, the typed text
  // counts again.
  expect(amount.value).toBe(100_000);
  // The same period, but 200_000 is due where 300_000 was when the text was typed, so it no longer
  // counts.
  chosen = [period('one', 200_000)];
  expect(amount.value).toBe(200_000);
});
