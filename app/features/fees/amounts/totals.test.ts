/*
 * Pins down which lines explain an item and which sum up a period. Each case is flattened into one
 * string of labels and amounts, so that the order of the lines and those left out are checked too.
 * Every period goes through both the card and the history, because they treat the same amounts
 * differently.
 */
import { expect, test } from 'vitest';
import { historyTotals, notesOf, totalsOf } from './totals';

test.each([
  [
    'all notes',
    { NotePaymentAmount: 'a', NoteDiscountAmount: 'b', NoteAmountRefund: 'c' },
    'Thành tiền a, Ưu đãi b, Hoàn trả c',
  ],
  ['only how it was reckoned', { NotePaymentAmount: 'a', NoteDiscountAmount: '' }, 'Phải thu a'],
  ['none', {}, ''],
])('an item explains itself: %s', (_case, item, lines) => {
  expect(
    notesOf(item)
      .map(({ label, text }) => `${label} ${text}`)
      .join(', '),
  ).toBe(lines);
});

test.each([
  [
    'open',
    { PaymentStatus: 1, TotalAmount: 9, TotalPaymentAmount: 0, TotalRemainingAmount: 9 },
    'Tổng phải thu 9, Đã thu 0, Còn phải thu 9',
    'Tổng phải thu 9, Còn phải thu 9',
  ],
  [
    'paid in part',
    { PaymentStatus: 1, TotalAmount: 9, TotalPaymentAmount: 4, TotalRemainingAmount: 5 },
    'Tổng phải thu 9, Đã thu 4, Còn phải thu 5',
    'Tổng phải thu 9, Đã thu 4, Còn phải thu 5',
  ],
  [
    'paid too much',
    { PaymentStatus: 2, TotalAmount: 9, TotalPaymentAmount: 12, BalanceAmount: 3 },
    'Tổng phải thu 9, Đã thu đủ 12, Thu thừa 3',
    'Đã thu đủ 12, Thu thừa 3',
  ],
  [
    'nothing due',
    { PaymentStatus: 0, TotalAmount: 0, TotalPaymentAmount: 0, TotalRemainingAmount: 0 },
    'Tổng phải thu 0, Đã thu đủ 0',
    'Tổng phải thu 0',
  ],
])('a period sums up: %s', (_case, period, card, history) => {
  const text = (totals: { label: string; amount: number | undefined }[]) =>
    totals.map(({ label, amount }) => `${label} ${amount}`).join(', ');
  // With 9 due and 12 paid the card keeps the total due, while the history starts with what was
  // paid. With nothing paid yet, the history drops the line of 0 that the card shows.
  expect([text(totalsOf(period)), text(historyTotals(period))]).toEqual([card, history]);
});
