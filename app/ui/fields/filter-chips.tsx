import { type Key, useLayoutEffect, useRef } from 'react';
import type { Tone } from '../tone';
import styles from './filter-chips.module.css';

interface FilterChip<Value> {
  value: Value;
  label: string;
  count?: number | undefined;
  /** A number to look at, on a red ground. */
  badge?: number | undefined;
  tone?: Tone;
  disabled?: boolean;
}

interface FilterChipsProps<Value> {
  label: string;
  chips: readonly FilterChip<Value>[];
  value: Value;
  onChange: (value: Value) => void;
  /** Writes a count of 0 too. */
  showZeros?: boolean;
}

/** A row of filters with their counts. A highlight slides to the chosen one. */
export function FilterChips<Value extends Key>({
  label,
  chips,
  value,
  onChange,
  showZeros = false,
}: FilterChipsProps<Value>) {
  const row = useRef<HTMLFieldSetElement>(null);
  const chosen = chips.find((chip) => chip.value === value);

  // The chips are as wide as their texts, so only the page knows where the chosen one lies.
  useLayoutEffect(() => {
    const chip = row.current?.querySelector<HTMLElement>('[aria-pressed="true"]');
    row.current?.style.setProperty('--left', `${chip?.offsetLeft ?? 0}px`);
    row.current?.style.setProperty('--width', `${chip?.offsetWidth ?? 0}px`);
  });

  useLayoutEffect(() => {
    const bar = row.current?.parentElement;
    const chip = row.current?.querySelector<HTMLElement>('[aria-pressed="true"]');
    if (bar && chip) bar.scrollLeft = chip.offsetLeft - (bar.clientWidth - chip.offsetWidth) / 2;
  }, [value]);

  return (
    <div className={styles.bar}>
      <fieldset ref={row} className={styles.row} aria-label={label} data-tone={chosen?.tone}>
        {chips.map(({ value: own, label, count = 0, badge = 0, disabled }) => (
          <button
            key={own}
            type="button"
            className={styles.chip}
            aria-pressed={own === value}
            disabled={disabled}
            onClick={() => own !== value && onChange(own)}
          >
            {label}
            {(count > 0 || showZeros) && <b> {count}</b>}
            {badge > 0 && <span className={styles.badge}>{badge}</span>}
          </button>
        ))}
      </fieldset>
    </div>
  );
}
