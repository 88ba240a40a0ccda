import { cursorInAmount, formatTypedAmount } from '#text/numbers.ts';
import { TextField, type TextFieldProps } from './text-field';

/** Writes amounts as they are typed: 1234567 becomes 1.234.567. */
export function AmountField(field: TextFieldProps) {
  return (
    <TextField
      inputMode="decimal"
      {...field}
      // Before React sees the text: were it to change the field, the cursor would go to the end.
      onChangeCapture={({ currentTarget }) => format(currentTarget)}
    />
  );
}

function format(input: HTMLInputElement) {
  const typed = input.value;
  const cursor = input.selectionStart ?? typed.length;
  const shown = formatTypedAmount(typed, cursor);
  const place = cursorInAmount(typed, cursor, shown);
  input.value = shown;
  input.setSelectionRange(place, place);
}
