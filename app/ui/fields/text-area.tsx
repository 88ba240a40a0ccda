import type { ComponentProps } from 'react';
import styles from './text-area.module.css';
import field from './text-field.module.css';

interface TextAreaProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** Shown beside the length of the text. */
  maxLength: number;
}

export function TextArea({ label, value, onChange, maxLength, rows = 2, ...rest }: TextAreaProps) {
  return (
    <label className={`${field.box} ${styles.area}`}>
      <span className={field.label}>
        {label}
        {rest.required && <em> *</em>}
      </span>
      <textarea
        {...rest}
        rows={rows}
        maxLength={maxLength}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      {!rest.readOnly && (
        <span className={styles.count} aria-hidden="true">
          {value.length}/{maxLength}
        </span>
      )}
    </label>
  );
}
