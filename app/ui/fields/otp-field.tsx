import { OTPField } from '@base-ui/react/otp-field';
import { useId, useRef } from 'react';
import { flushSync } from 'react-dom';
import styles from './otp-field.module.css';

interface OtpFieldProps {
  label: string;
  length: number;
  value: string;
  onChange: (code: string) => void;
  /** A full row has been sent already: no digit of it is corrected any more. */
  isSent?: boolean;
}

type Entry = Pick<Event, 'target' | 'timeStamp' | 'preventDefault'>;

/** A digit that comes sooner is the last one again: a finger has slipped. */
const SLIP = 300;

/** A one-time code, a cell for each digit. */
export function OtpField({ label, length, value, onChange, isSent }: OtpFieldProps) {
  const id = useId();
  const row = useRef<HTMLDivElement>(null);
  /** When the row was last filled up to its end; never while she writes over the digits before it. */
  const endedAt = useRef(0);

  const cellsOf = () => [...(row.current?.querySelectorAll('input') ?? [])];

  /** At the end of a full row a digit begins the next code. A whole code takes the place of all. */
  const enter = (event: Entry, text: string) => {
    const digits = text.replace(/\D/g, '').slice(0, length);
    if (!digits) return;
    const cells = cellsOf();
    const index = cells.indexOf(event.target as HTMLInputElement);
    const isWhole = digits.length === length;
    const isAtEnd = value.length === length && index === length - 1;
    const isNext = isAtEnd && event.timeStamp > endedAt.current + SLIP;
    endedAt.current = isWhole || index + digits.length >= length ? event.timeStamp : Infinity;
    if (isNext || isWhole) {
      event.preventDefault();
      flushSync(() => onChange(digits));
      if (isWhole) cells.at(-1)?.focus();
    } else if (digits === value[index]) {
      // The field itself would see no change, and stay.
      event.preventDefault();
      cells[index + 1]?.focus();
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
      // Whoever taps into a full row has the next code to type.
      onClick={() => {
        if (!isSent || value.length < length) return;
        endedAt.current = 0;
        cellsOf().at(-1)?.focus();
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
          // Some phones put in a whole code without any `beforeinput`.
          onChange={(event) => {
            if (event.target.value.length >= length) enter(event, event.target.value);
          }}
          // It would pass over a digit that its cell holds already, also at the end.
          onKeyDown={(event) => event.key === value[index] && event.preventBaseUIHandler()}
        />
      ))}
    </OTPField.Root>
  );
}
