import { OTPField } from '@base-ui/react/otp-field';
import { useId } from 'react';
import styles from './otp-field.module.css';

interface OtpFieldProps {
  label: string;
  length: number;
  value: string;
  onChange: (code: string) => void;
  /** Told the whole code when all cells are filled, typed or pasted, and when it is corrected. */
  onComplete?: (code: string) => void;
}

/** A one-time code, a cell for each digit. */
export function OtpField({ label, length, value, onChange, onComplete }: OtpFieldProps) {
  const id = useId();
  const change = (code: string, reason: string) => {
    onChange(code);
    // A digit typed over another in a full code completes it anew; the field itself doesn't say so.
    const wasFull = value.length === length;
    if (wasFull && code.length === length && reason === 'input-change') onComplete?.(code);
  };
  return (
    <OTPField.Root
      id={id}
      className={styles.cells}
      length={length}
      value={value}
      onValueChange={(code, { reason }) => change(code, reason)}
      onValueComplete={onComplete}
    >
      <label htmlFor={id} className={styles.label}>
        {label}
      </label>
      {Array.from({ length }, (_, index) => (
        <OTPField.Input
          key={index}
          className={styles.cell}
          aria-label={index ? `${label} ${index + 1}` : undefined}
        />
      ))}
    </OTPField.Root>
  );
}
