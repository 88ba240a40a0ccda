/*
 * Checks numbers on their way to the screen and back: amounts with dots for thousands and a
 * decimal comma, measured values with one decimal, and counts. Text fields are checked in pairs,
 * what is shown and what is read from it.
 */
import { expect, test } from 'vitest';
import {
  formatAmount,
  formatDecimalComma,
  formatTypedAmount,
  formatTypedDecimal,
  readAmount,
  readDecimal,
  twoDigitText,
  withoutUnit,
} from './numbers';

test.each([
  [0, '0'],
  [0.5, '0,5'],
  [999.999, '1.000'],
  [12.3456, '12,35'],
  [1234567.891, '1.234.567,89'],
])('amount %d', (amount, expected) => {
  expect(formatAmount(amount)).toBe(expected);
});

// Unfinished input such as "12," has no amount yet and must stay as typed. "12,0" already reads
// 12, but formatting it would swallow the zero on the way to "12,05".
test.each([
  ['', '0', 0],
  ['1234', '1.234', 1234],
  ['1.2345', '12.345', 12345],
  ['12,', '12,', undefined],
  ['12,0', '12,0', 12],
  ['12,05', '12,05', 12.05],
  ['1,2,3', '1,2,3', undefined],
  ['12a', '12a', undefined],
])('typing %j shows %j', (typed, shown, amount) => {
  expect(formatTypedAmount(typed)).toBe(shown);
  expect(readAmount(typed)).toBe(amount);
});

// Three digits behind the last dot are thousands, two are cents: "450000.00" becomes "450000,00"
// and then "450000". Two amounts in one text must give undefined rather than one large number.
test.each([
  ['450000 ', 450_000],
  ['450.000đ', 450_000],
  ['450.000 VNĐ', 450_000],
  ['300.000 đồng', 300_000],
  ['450000.00', 450_000],
  ['450000.0000', undefined],
  ['450,000.00', undefined],
  ['1\t450.000', undefined],
  ['1\n450.000', undefined],
  ['300.000đ200.000đ', undefined],
])('copied %j reads %j', (copied, amount) => {
  expect(readAmount(withoutUnit(copied))).toBe(amount);
});

// 12.96 rounds to "13.0", which differs from its whole part 12, so the decimal stays. 12.04 rounds
// to 12 and loses it.
test.each([
  [undefined, ''],
  [0, ''],
  [0.04, '0'],
  [12.04, '12'],
  [12.5, '12,5'],
  [12.96, '13,0'],
])('measured value %j', (value, expected) => {
  expect(formatDecimalComma(value)).toBe(expected);
});

test('counts have two digits, apart from 0', () => {
  expect([0, 5, 12, 123].map(twoDigitText)).toEqual(['0', '05', '12', '123']);
});

// The second value is what the field showed before: it comes back when a key would give a second
// comma or decimal.
test.each([
  ['12', '1', '12', 12],
  ['12.', '12', '12,', 12],
  ['12,5', '12,', '12,5', 12.5],
  ['12,56', '12,5', '12,5', 12.5],
  ['12,5,', '12,5', '12,5', 12.5],
  [',', '', '0,', 0],
  ['-1a', '1', '1', 1],
  ['1.5.5', '', '', undefined],
])('typing %j after %j shows %j', (typed, before, shown, value) => {
  expect(formatTypedDecimal(typed, before)).toBe(shown);
  expect(readDecimal(shown)).toBe(value);
});
