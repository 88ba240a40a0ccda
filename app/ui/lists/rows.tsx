/*
 * Draws rows through a virtualizer and lays a copy of the current group's head above them. Each
 * scroll goes to `useKeptPlace` and then to `follow`, which picks the head from the row at the
 * top. The head is held as a key and looked up anew at each drawing, so it stays right when rows
 * move. The caller owns the `list` and `scroller` refs, which the hooks and handlers here share.
 * `places` must run parallel to `rows`, since groups are built from both by index.
 */
import { observer } from 'mobx-react-lite';
import {
  type Key,
  type ReactNode,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import {
  type CustomContainerComponentProps,
  type CustomItemComponentProps,
  Virtualizer,
  type VirtualizerHandle,
} from 'virtua';
import { useKeptPlace } from './kept-place';
import styles from './refresh-list.module.css';
import { useScrolledEnd } from './scrolled-end';

interface RowsProps<Row> {
  rows: readonly Row[];
  places: readonly string[];
  about: unknown;
  keyOf: (row: Row) => Key;
  children: (row: Row, index: number) => ReactNode;
  isHead: ((row: Row) => boolean) | undefined;
  cards: boolean | undefined;
  inSight: { key: Key } | undefined;
  followsEnd: boolean | undefined;
  scroller: RefObject<HTMLElement | null>;
  list: RefObject<VirtualizerHandle | null>;
}

/** The rows that one sees, below the head of their group. */
export function Rows<Row>({
  rows,
  places,
  about,
  keyOf,
  children,
  isHead,
  cards,
  inSight,
  followsEnd,
  scroller,
  list,
}: RowsProps<Row>) {
  useScrolledEnd(list, scroller, rows.length, followsEnd);
  const [headKey, setHeadKey] = useState<Key>();
  // It is -1 without a head, or when its row is gone. Then `rows[-1]` is undefined, no copy is
  // drawn, and the group below starts at row 0.
  const headAt = headKey === undefined ? -1 : rows.findIndex((row) => keyOf(row) === headKey);
  const head = rows[headAt];
  const headPlace = useRef<HTMLDivElement>(null);

  // A new head key draws this again with the same `places`, so `grouped` stays the same array
  // then.
  const grouped = useMemo(() => inGroups(rows, places, isHead), [places]);
  // With heads at 0 and 3 and `headAt` 0, this is 3 and the group is rows 1 and 2. After the last
  // head it is -1, and the group runs to the end.
  const nextHead = rows.findIndex((row, index) => index > headAt && isHead?.(row));
  const { onScroll, ...kept } = useKeptPlace({
    list,
    scroller,
    places: grouped,
    head: headPlace,
    headAt,
    group: grouped.slice(headAt + 1, nextHead < 0 ? undefined : nextHead),
    about,
  });

  const follow = (offset: number) => {
    const { current: place } = list;
    if (!isHead || !place) return;
    // Hides the outer `headAt`: this one finds the last head at or above an offset. A head must be
    // found at the offset itself before the look 12 pixels ahead counts. If the first head starts
    // at 100, an offset of 90 still shows no copy, though 102 would find one.
    const headAt = (top: number) => rows.slice(0, place.findItemIndex(top) + 1).findLast(isHead);
    // The next head takes over as soon as the one at the top hides its name.
    const above = offset > 0 ? headAt(offset) && headAt(offset + 12) : undefined;
    setHeadKey(above && keyOf(above));
  };
  // New rows can put another head at the top without any scroll. As a layout effect it corrects
  // the copy before the browser paints.
  useLayoutEffect(() => follow(list.current?.scrollOffset ?? 0), [rows]);

  useEffect(() => {
    // The effect depends on the object and not on its key, so a new object with the same key
    // scrolls again.
    const index = rows.findIndex((row) => keyOf(row) === inSight?.key);
    if (index >= 0) list.current?.scrollToIndex(index, { align: 'nearest' });
  }, [inSight]);

  return (
    <>
      {head && (
        <div className={styles.head}>
          <div ref={headPlace} className={cards ? styles.card : undefined}>
            <Drawn draw={children} row={head} index={headAt} />
          </div>
        </div>
      )}
      <Virtualizer
        ref={list}
        data={rows}
        as={RowsPlace}
        item={cards ? CardPlace : RowPlace}
        scrollRef={scroller}
        onScroll={(offset) => {
          onScroll();
          follow(offset);
        }}
        {...kept}
      >
        {(row, index) => <Drawn key={keyOf(row)} draw={children} row={row} index={index} />}
      </Virtualizer>
    </>
  );
}

/** A row has also gone elsewhere where it stands below another head. */
function inGroups<Row>(
  rows: readonly Row[],
  places: readonly string[],
  isHead: ((row: Row) => boolean) | undefined,
): readonly string[] {
  let head = '';
  // A head takes itself as its prefix, and the rows after it take the same one. Row 'x' gives 'A
  // x' below head 'A' but 'B x' below head 'B', so it counts as moved though its own place is the
  // same.
  return places.map((place, index) => {
    if (isHead?.(rows[index] as Row)) head = place;
    return `${head} ${place}`;
  });
}

interface DrawnProps<Row> {
  draw: (row: Row, index: number) => ReactNode;
  row: Row;
  index: number;
}

/** Keeps scrolling from drawing a row anew, and follows what the row observes. */
const Drawn = observer(function Drawn<Row>({ draw, row, index }: DrawnProps<Row>) {
  // Called inside the observer, so a change in what `draw` reads redraws this row alone.
  return draw(row, index);
}) as <Row>(props: DrawnProps<Row>) => ReactNode;

/** The virtualizer takes no taps for a while after each scroll, and so would lose those of a quick thumb. */
function RowsPlace({ ref, style, children }: CustomContainerComponentProps) {
  // The spread has to come first, so that the undefined after it wins over the virtualizer's own
  // value.
  return (
    <div ref={ref} style={{ ...style, pointerEvents: undefined }}>
      {children}
    </div>
  );
}

/**
 * `data-first` is left out by undefined. React would write false as the text "false", and the
 * attribute would then be there on each card.
 */
function CardPlace({ ref, style, index, children }: CustomItemComponentProps) {
  return (
    // The list measures the outer element without its padding.
    <div ref={ref} style={style}>
      <div className={styles.card} data-first={index === 0 || undefined}>
        {children}
      </div>
    </div>
  );
}

function RowPlace({ ref, style, children }: CustomItemComponentProps) {
  return (
    <div ref={ref} style={style}>
      <div className={styles.row}>{children}</div>
    </div>
  );
}
