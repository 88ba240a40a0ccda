import { cursorInAmount, formatTypedAmount, readAmount, withoutUnit } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { TextField, type TextFieldProps } from './text-field';

/** Writes amounts as they are typed: 1234567 becomes 1.234.567. */
export function AmountField(field: TextFieldProps) {
  // Behind a comma there is more to come.
  const isReadable = readAmount(field.value.replace(/,$/, '')) !== undefined;
  return (
    <TextField
      inputMode="decimal"
      error={isReadable ? undefined : t('Số tiền phải lớn hơn 0, vui lòng kiểm tra lại')}
      onPaste={(event) => {
        const copied = withoutUnit(event.clipboardData.getData('text'));
        if (!copied) return;
        // It takes the place of the old one, as if it had been typed.
        event.preventDefault();
        const { currentTarget: input } = event;
        input.setRangeText(copied, 0, input.value.length, 'end');
        input.dispatchEvent(new Event('input', { bubbles: true }));
      }}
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
