import { type ComponentProps, Fragment, type MouseEvent, useRef } from 'react';
import type { TextRange } from '#text/highlight.ts';
import styles from './growing-text.module.css';

export interface GrowingTextProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  value: string;
  onChange: (text: string) => void;
  /** Words to mark in the text, in their order and apart from each other. */
  marks?: readonly TextRange[];
  /** Marked by a line below, or by a tint. */
  markLook?: 'line' | 'tint';
  /** A marked word is tapped, or Alt and the arrow down are pressed in it. */
  onMark?: ((mark: TextRange) => void) | undefined;
}

/** A text of several lines, as high as what is written in it. It has no frame of its own. */
export function GrowingText({
  value,
  onChange,
  marks = [],
  markLook = 'line',
  onMark,
  className = '',
  rows = 1,
  ...rest
}: GrowingTextProps) {
  const copy = useRef<HTMLDivElement>(null);
  const shown = marks.filter(({ start, end }) => start < end && end <= value.length);

  const isAt = ({ clientX: x, clientY: y }: MouseEvent, element: Element) =>
    [...element.getClientRects()].some(
      ({ left, right, top, bottom }) => x >= left && x <= right && y >= top && y <= bottom,
    );

  const tap = (event: MouseEvent) => {
    const words = [...(copy.current?.querySelectorAll('mark') ?? [])];
    const mark = shown[words.findIndex((word) => isAt(event, word))];
    if (mark) onMark?.(mark);
  };

  return (
    <div className={`${styles.place} ${className}`}>
      {/* The same text below the field gives it its height, and carries the marks. */}
      <div ref={copy} className={styles.copy} data-marks={markLook} aria-hidden="true">
        {shown.map(({ start, end }, index) => (
          <Fragment key={start}>
            {value.slice(shown[index - 1]?.end ?? 0, start)}
            <mark>{value.slice(start, end)}</mark>
          </Fragment>
        ))}
        {value.slice(shown.at(-1)?.end ?? 0) || (!value && rest.placeholder)}
        {/* A line break at the end shows its line only with something behind it. */}
        {'\u200b'}
      </div>
      <textarea
        aria-description={shown.map(({ start, end }) => value.slice(start, end)).join(', ')}
        aria-keyshortcuts={onMark && 'Alt+ArrowDown'}
        {...rest}
        className={styles.text}
        rows={rows}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onClick={tap}
        onKeyDown={(event) => {
          rest.onKeyDown?.(event);
          if (!event.altKey || event.key !== 'ArrowDown') return;
          const caret = event.currentTarget.selectionStart;
          const mark = shown.find(({ start, end }) => start <= caret && caret <= end);
          if (!mark || !onMark) return;
          event.preventDefault();
          onMark(mark);
        }}
      />
    </div>
  );
}
