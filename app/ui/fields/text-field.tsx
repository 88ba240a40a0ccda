import { type ComponentProps, type ReactNode, useId, useRef, useState } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './text-field.module.css';

export interface TextFieldProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  /** Stands on the top edge. Without it the placeholder names the field. */
  label?: string;
  value: string;
  onChange: (text: string) => void;
  icon?: IconName;
  error?: string | undefined;
  /** Stands at the end. */
  end?: ReactNode;
  /** Whether a button empties the field; without a word, where nothing else stands at its end. */
  clearable?: boolean;
}

/** `required` has its own message: it shows once the text is gone or the form is sent without it. */
export function TextField({
  label,
  value,
  onChange,
  icon,
  error,
  end,
  clearable = end === undefined,
  className = '',
  ...rest
}: TextFieldProps) {
  const errorId = useId();
  const input = useRef<HTMLInputElement>(null);
  const [missed, setMissed] = useState(false);
  const complaint = error ?? (missed && !value ? t('Thông tin không được để trống') : undefined);

  const change = (text: string) => {
    setMissed(rest.required === true);
    onChange(text);
  };

  return (
    <div className={className}>
      <label className={styles.box} data-invalid={!!complaint || undefined}>
        {label && <span className={styles.label}>{label}</span>}
        {icon && <Icon name={icon} className={styles.icon} />}
        <input
          // Not by the label element, whose buttons would be part of the name.
          aria-label={label ?? rest.placeholder}
          aria-invalid={!!complaint}
          aria-describedby={complaint ? errorId : undefined}
          {...rest}
          ref={input}
          value={value}
          onChange={(event) => change(event.target.value)}
          onKeyDown={(event) => {
            rest.onKeyDown?.(event);
            if (event.key === 'Enter' && !event.defaultPrevented) goOn(event.currentTarget);
          }}
          onInvalid={(event) => {
            event.preventDefault();
            setMissed(true);
            if (event.currentTarget.form?.querySelector(':invalid') === event.currentTarget) {
              event.currentTarget.focus();
            }
          }}
        />
        {clearable && (
          <IconButton
            icon="ic_cancel"
            label={t('Xóa nội dung')}
            className={styles.clear}
            hidden={!value}
            onClick={() => {
              change('');
              input.current?.focus();
            }}
          />
        )}
        {end}
      </label>
      {complaint && (
        <p ref={bringIntoSight} id={errorId} className={styles.error} role="alert">
          {complaint}
        </p>
      )}
    </div>
  );
}

/** It may come behind the keyboard, below the field in which she types. */
function bringIntoSight(complaint: HTMLElement | null) {
  const field = complaint?.parentElement;
  if (field?.contains(document.activeElement)) complaint?.scrollIntoView({ block: 'nearest' });
}

/** Where the keyboard's own button sends no form, it leads to the next field; past the last it leaves. */
function goOn(input: HTMLInputElement) {
  const { form } = input;
  if (form?.querySelector('[type=submit]:enabled')) return;
  const fields = [...(form?.querySelectorAll('input') ?? [])];
  const next = fields[fields.indexOf(input) + 1];
  if (next) next.focus();
  else input.blur();
}
