/*
 * Puts a label and a character count around `GrowingText`, which gets the remaining props. The
 * caller holds the text, and a read-only field shows no count.
 */
import { useId } from 'react';
import { GrowingText, type GrowingTextProps } from './growing-text';
import styles from './text-area.module.css';
import field from './text-field.module.css';

interface TextAreaProps extends GrowingTextProps {
  label: string;
  /** Shown beside the length of the text. */
  maxLength: number;
}

/**
 * The count uses `length`, in which many emoji take two, the same units in which HTML measures
 * `maxLength`.
 */
export function TextArea({ label, rows = 2, ...text }: TextAreaProps) {
  const id = useId();
  return (
    <label htmlFor={id} className={`${field.box} ${styles.area}`}>
      <span className={field.label}>
        {label}
        {text.required && <em> *</em>}
      </span>
      <GrowingText id={id} {...text} rows={rows} />
      {!text.readOnly && (
        <span className={styles.count} aria-hidden="true">
          {text.value.length}/{text.maxLength}
        </span>
      )}
    </label>
  );
}
