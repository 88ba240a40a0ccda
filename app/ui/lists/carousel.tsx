import { type FocusEvent, type Key, type ReactNode, useState } from 'react';
import styles from './carousel.module.css';

interface CarouselProps<Row> {
  rows: readonly Row[];
  keyOf: (row: Row) => Key;
  children: (row: Row) => ReactNode;
}

/** Cards beside one another, as high as the highest. The next one looks in from the side. */
export function Carousel<Row>({ rows, keyOf, children }: CarouselProps<Row>) {
  const [current, setCurrent] = useState(0);
  return (
    <>
      <ul
        className={styles.cards}
        onScroll={({ currentTarget: { scrollLeft, scrollWidth, clientWidth } }) => {
          const share = scrollLeft / (scrollWidth - clientWidth || 1);
          setCurrent(Math.round(share * (rows.length - 1)));
        }}
      >
        {rows.map((row) => (
          <li key={keyOf(row)} onFocus={bringIntoSight}>
            {children(row)}
          </li>
        ))}
      </ul>
      {rows.length > 1 && (
        <div className={styles.dots} aria-hidden>
          {rows.map((row, index) => (
            <i key={keyOf(row)} data-current={index === current || undefined} />
          ))}
        </div>
      )}
    </>
  );
}

/** The keyboard comes to a card that looks in from the side, and the browser snaps back to the other. */
function bringIntoSight({ target, currentTarget }: FocusEvent) {
  if (target.matches(':focus-visible')) {
    currentTarget.scrollIntoView({ block: 'nearest', inline: 'start' });
  }
}
