// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { AmountField } from './amount-field';

afterEach(cleanup);

function Amount({ first }: { first: string }) {
  const [amount, setAmount] = useState(first);
  return <AmountField label="Số tiền" value={amount} onChange={setAmount} />;
}

/** What the field shows, with "|" where the cursor stands, after each key; "<" deletes. */
function typeInto(shown: string, keys: string): string {
  render(<Amount first={shown.replace('|', '')} />);
  const input = screen.getByRole<HTMLInputElement>('textbox');
  input.setSelectionRange(shown.indexOf('|'), shown.indexOf('|'));
  for (const key of keys) {
    const cursor = input.selectionStart ?? 0;
    const before =
      input.value.slice(0, key === '<' ? cursor - 1 : cursor) + (key === '<' ? '' : key);
    const value = before + input.value.slice(cursor);
    // As a browser does it: the cursor is in its place when the field tells of the change.
    const typed = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value');
    typed?.set?.call(input, value);
    input.setSelectionRange(before.length, before.length);
    fireEvent.input(input);
  }
  const cursor = input.selectionStart ?? 0;
  return `${input.value.slice(0, cursor)}|${input.value.slice(cursor)}`;
}

test.each([
  ['|', '1234567', '1.234.567|'],
  ['1.2|34.567', '<9', '1.9|34.567'],
  ['12|.345', '<<98', '98|.345'],
  ['1|.000.000', '<2', '2|.000.000'],
  ['1.|234', '<<', '|234'],
  ['1.234|', '<<<<5', '5|'],
])('%s, typed %s: %s', (shown, keys, expected) => {
  expect(typeInto(shown, keys)).toBe(expected);
});
