import { OTPField } from '@base-ui/react/otp-field';
import { useId, useRef } from 'react';
import { flushSync } from 'react-dom';
import styles from './otp-field.module.css';

interface OtpFieldProps {
  label: string;
  length: number;
  value: string;
  onChange: (code: string) => void;
}

type Entry = Pick<Event, 'target' | 'preventDefault'>;

/** A one-time code, a cell for each digit. */
export function OtpField({ label, length, value, onChange }: OtpFieldProps) {
  const id = useId();
  const row = useRef<HTMLDivElement>(null);
  const isFull = value.length === length;
  /** She has come from another cell of the full row, to write over the digit of this one. */
  const writesOver = useRef(false);

  /** At the end of a full row a digit begins the next code. A whole code takes the place of all. */
  const enter = (event: Entry, text: string) => {
    const digits = text.replace(/\D/g, '').slice(0, length);
    const cell = event.target as HTMLInputElement;
    const last = row.current?.querySelector<HTMLElement>('input:last-of-type');
    const isNext = isFull && cell === last && !writesOver.current && digits !== '';
    writesOver.current = false;
    if (isNext || digits.length === length) {
      event.preventDefault();
      flushSync(() => onChange(digits));
      // From there the field itself leads back to the first empty cell.
      last?.focus();
      writesOver.current = false;
    } else if (digits && digits === cell.value) {
      // The field itself would see no change, and stay.
      event.preventDefault();
      (cell.nextElementSibling as HTMLElement | null)?.focus();
    }
  };

  /** React's own event also comes for what a keyboard has written already. */
  const listen = (place: HTMLDivElement | null) => {
    row.current = place;
    const onBeforeInput = (event: InputEvent) => event.cancelable && enter(event, event.data ?? '');
    place?.addEventListener('beforeinput', onBeforeInput);
    return () => place?.removeEventListener('beforeinput', onBeforeInput);
  };

  return (
    <OTPField.Root
      ref={listen}
      id={id}
      className={styles.cells}
      length={length}
      value={value}
      onValueChange={(code) => onChange(code)}
      onFocus={({ relatedTarget }) => {
        writesOver.current = isFull && !!row.current?.contains(relatedTarget);
      }}
      onPasteCapture={(event) => enter(event, event.clipboardData.getData('text'))}
    >
      <label htmlFor={id} className={styles.label}>
        {label}
      </label>
      {Array.from({ length }, (_, index) => (
        <OTPField.Input
          key={index}
          className={styles.cell}
          aria-label={index ? `${label} ${index + 1}` : undefined}
          // It would pass over a digit that its cell holds already, also at the end.
          onKeyDown={(event) => event.key === value[index] && event.preventBaseUIHandler()}
        />
      ))}
    </OTPField.Root>
  );
}
