import { formatTypedAmount } from '#text/numbers.ts';
import { TextField, type TextFieldProps } from './text-field';

/** Writes amounts as they are typed: 1234567 becomes 1.234.567. */
export function AmountField({ onChange, ...field }: TextFieldProps) {
  return (
    <TextField
      inputMode="decimal"
      {...field}
      onChange={(typed) => onChange(formatTypedAmount(typed))}
    />
  );
}
