import { type KeyboardEvent, type MouseEvent, useEffect, useLayoutEffect, useRef } from 'react';
import { markMoved } from '../moved';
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
  useEffect(() => followNotches(wheel.current), []);

  const onScroll = () => {
    const middle = rowInMiddle(wheel.current);
    if (middle !== index && rows[middle]) onIndex(middle);
  };

  const onKeyDown = (event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    turnTo(wheel.current, index + step);
  };

  const onClick = ({ target, currentTarget }: MouseEvent<HTMLElement>) => {
    const row = [...currentTarget.children].indexOf(target as Element);
    if (row < 0) return;
    turnTo(wheel.current, row);
    markMoved(currentTarget);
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
      onClick={onClick}
    >
      {rows.map((row) => (
        <div key={row}>{row}</div>
      ))}
    </div>
  );
}

/** One row for each notch of a mouse, which would else turn three. A touchpad turns it as it likes. */
function followNotches(wheel: HTMLElement | null) {
  const onWheel = (event: WheelEvent) => {
    if (!event.cancelable || Math.abs(event.deltaY) <= rowHeight(wheel)) return;
    event.preventDefault();
    turnTo(wheel, rowInMiddle(wheel) + Math.sign(event.deltaY));
  };
  // React's own listener can't keep the browser from scrolling.
  wheel?.addEventListener('wheel', onWheel, { passive: false });
  return () => wheel?.removeEventListener('wheel', onWheel);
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
