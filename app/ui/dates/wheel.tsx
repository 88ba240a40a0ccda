import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import styles from './wheel.module.css';

interface WheelProps {
  label: string;
  rows: readonly string[];
  /** The row under the band. */
  index: number;
  onIndex: (index: number) => void;
}

const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, PageUp: -10, PageDown: 10 };

/** A turning list: the row that comes to rest in the middle is the chosen one. */
export function Wheel({ label, rows, index, onIndex }: WheelProps) {
  const wheel = useRef<HTMLDivElement>(null);
  const start = useRef(index);

  useLayoutEffect(() => turnTo(wheel.current, start.current), []);

  const onScroll = () => {
    const middle = rowInMiddle(wheel.current);
    if (middle !== index && rows[middle]) onIndex(middle);
  };

  const onKeyDown = (event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    turnTo(wheel.current, Math.min(Math.max(index + step, 0), rows.length - 1));
  };

  return (
    <div
      ref={wheel}
      className={styles.wheel}
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuenow={index}
      aria-valuetext={rows[index]}
      onScroll={onScroll}
      onKeyDown={onKeyDown}
    >
      {rows.map((row) => (
        <div key={row}>{row}</div>
      ))}
    </div>
  );
}

function rowHeight(wheel: HTMLElement | null): number {
  return wheel?.firstElementChild?.clientHeight || 1;
}

function rowInMiddle(wheel: HTMLElement | null): number {
  return Math.round((wheel?.scrollTop ?? 0) / rowHeight(wheel));
}

function turnTo(wheel: HTMLElement | null, index: number) {
  wheel?.scrollTo({ top: index * rowHeight(wheel) });
}
