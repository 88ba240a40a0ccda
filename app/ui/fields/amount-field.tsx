import { cursorInAmount, formatTypedAmount, readAmount } from '#text/numbers.ts';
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
      // A copied amount takes the place of the old one.
      onPaste={({ currentTarget }) => currentTarget.select()}
      {...field}
      // Before React sees the text: were it to change the field, the cursor would go to the end.
      onChangeCapture={({ currentTarget }) => format(currentTarget)}
    />
  );
}

/** As it may be copied. A blank inside stays: two amounts would else read as one. */
const withoutUnit = (text: string) => text.replace(/₫|(vn)?[dđ]/gi, '').trim();

function format(input: HTMLInputElement) {
  const typed = withoutUnit(input.value);
  const cursor = withoutUnit(input.value.slice(0, input.selectionStart ?? undefined)).length;
  const shown = formatTypedAmount(typed, cursor);
  const place = cursorInAmount(typed, cursor, shown);
  input.value = shown;
  input.setSelectionRange(place, place);
}
