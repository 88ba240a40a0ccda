import { OTPField } from '@base-ui/react/otp-field';
import { useId } from 'react';
import styles from './otp-field.module.css';

interface OtpFieldProps {
  label: string;
  length: number;
  value: string;
  onChange: (code: string) => void;
}

/** A one-time code, a cell for each digit. */
export function OtpField({ label, length, value, onChange }: OtpFieldProps) {
  const id = useId();
  return (
    <OTPField.Root
      id={id}
      className={styles.cells}
      length={length}
      value={value}
      onValueChange={(code) => onChange(code)}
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
