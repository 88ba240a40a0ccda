import { type ComponentProps, useId } from 'react';
import { formatTypedDecimal } from '#text/numbers.ts';
import styles from './number-field.module.css';

interface NumberFieldProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  /** Stands in the empty field too. */
  label: string;
  unit: string;
  /** As it is typed, with a comma; `readDecimal` makes a number of it. */
  value: string;
  onChange: (text: string) => void;
  /** The value is odd, though it may be right. */
  warning?: boolean;
}

/** A measured value with one decimal. The keyboard's "next" leads to the field after it. */
export function NumberField({
  label,
  unit,
  value,
  onChange,
  warning = false,
  ...rest
}: NumberFieldProps) {
  const unitId = useId();

  return (
    <label className={styles.box} data-warning={warning || undefined}>
      <input
        aria-label={label}
        aria-describedby={unitId}
        placeholder={label}
        inputMode="decimal"
        enterKeyHint="next"
        autoComplete="off"
        {...rest}
        data-number
        value={value}
        // Before React sees the text: were it to change the field, the cursor would go to the end.
        onChangeCapture={({ currentTarget }) => format(currentTarget, value)}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return;
          event.preventDefault();
          stepNumberField(1);
        }}
      />
      <span id={unitId}>{unit}</span>
    </label>
  );
}

function format(input: HTMLInputElement, before: string) {
  const behindCursor = input.value.length - (input.selectionStart ?? input.value.length);
  input.value = formatTypedDecimal(input.value, before);
  const place = input.value.length - behindCursor;
  input.setSelectionRange(place, place);
}

/** Goes from the number field that has the focus to the next one or back; past the last it leaves. */
export function stepNumberField(step: 1 | -1) {
  const from = document.activeElement;
  if (!(from instanceof HTMLInputElement)) return;
  const fields = [...document.querySelectorAll<HTMLInputElement>('input[data-number]')];
  // Those of a page below the open one are still there.
  const inSight = fields.filter((field) => field.offsetParent && !field.closest('[inert]'));
  const next = inSight[inSight.indexOf(from) + step];
  if (!next) return from.blur();
  next.focus();
  next.select();
}
