/*
 * Draws a set of radio buttons as one track and hands the count and the chosen place to the styles
 * as CSS variables. A value changes in two ways: through a radio's own change, or by a pull that
 * starts on the chosen segment and ends over another. The caller holds the value.
 */
import {
  type CSSProperties,
  type Key,
  type PointerEvent,
  type ReactNode,
  useId,
  useRef,
} from 'react';
import styles from './segmented-switch.module.css';

interface SegmentedSwitchProps<Value> {
  label: string;
  options: readonly { value: Value; label: ReactNode }[];
  value: Value;
  onChange: (value: Value) => void;
}

/** One of a few, side by side. The thumb under the chosen one can be pulled to another. */
export function SegmentedSwitch<Value extends Key>({
  label,
  options,
  value,
  onChange,
}: SegmentedSwitchProps<Value>) {
  const name = useId();
  const pulling = useRef(false);
  const chosen = options.findIndex((option) => option.value === value);
  // `chosen` is -1 when no option has the value.
  const place = { '--count': options.length, '--chosen': chosen } as CSSProperties;

  const optionUnder = ({ currentTarget, clientX }: PointerEvent) => {
    const { left, width } = currentTarget.getBoundingClientRect();
    // With three options on a track 300 wide, a pointer 170 from the left gives 1.7, thus index 1.
    const index = Math.floor(((clientX - left) / width) * options.length);
    // A pointer at or beyond the right edge would give index 3 of three, so it is held at 2.
    return options[Math.min(Math.max(index, 0), options.length - 1)]?.value ?? value;
  };

  return (
    <fieldset
      className={styles.track}
      style={place}
      aria-label={label}
      onPointerDown={(event) => {
        // A press on another segment is no pull: its radio reports that tap, and `onChange` isn't
        // called a second time on release.
        pulling.current = optionUnder(event) === value;
      }}
      onPointerUp={(event) => {
        const reached = optionUnder(event);
        if (pulling.current && reached !== value) onChange(reached);
      }}
    >
      {options.map((option) => (
        <label key={option.value} className={styles.segment}>
          <input
            type="radio"
            name={name}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          {option.label}
        </label>
      ))}
    </fieldset>
  );
}
