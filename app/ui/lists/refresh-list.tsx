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
import type { Source } from '#state/reading.ts';
import { EmptyState } from '../basics/empty-state';
import { LoadFailure, LoadFailureLine } from '../basics/load-failure';
import { Ring, Spinner } from '../basics/spinner';
import { useMoved } from '../moved';
import { useKeptPlace } from './kept-place';
import { NearEnd } from './near-end';
import { PullToRefresh } from './pull-to-refresh';
import styles from './refresh-list.module.css';
import { useScrolledEnd } from './scrolled-end';

interface RefreshListProps<Row> {
  /** What the rows come from: its state shows, and a pull reads it again. */
  from: Source;
  /** What shows of it, filtered or in groups if need be. */
  rows: readonly Row[];
  keyOf: (row: Row) => Key;
  /** Tells when a row has gone elsewhere or has another height, if not its key alone. */
  placeOf?: (row: Row) => string;
  /** The search or filter that these rows are for: those for another one begin at the top. */
  about?: unknown;
  children: (row: Row, index: number) => ReactNode;
  /** Rows that stay at the top while those after them scroll. */
  isHead?: (row: Row) => boolean;
  /** Stands in the place of the rows when there are none. */
  empty?: ReactNode;
  /** Rows are cards, which keep their distance. */
  cards?: boolean;
  /** False in a sheet, which a pull closes. */
  pull?: boolean;
  /** Names a row that is to be scrolled to; a new object each time. */
  inSight?: { key: Key } | undefined;
  /** Who has scrolled to the last row sees the next one come, as in a chat. */
  followsEnd?: boolean;
}

/** The one list of the app. It fills its place and draws no more rows than one sees. */
export const RefreshList = observer(function RefreshList<Row>({
  from,
  rows,
  keyOf,
  placeOf = (row) => `${keyOf(row)}`,
  about,
  children,
  isHead,
  empty = <EmptyState />,
  cards,
  pull = true,
  inSight,
  followsEnd,
}: RefreshListProps<Row>) {
  const scroller = useRef<HTMLDivElement>(null);
  const list = useRef<VirtualizerHandle>(null);
  const { state, failed } = from;
  // A total or a head may stand among the rows without anything having been read.
  const isEmpty = state === 'error' || (rows.length === 0 && state !== 'ready' && state !== 'more');
  const refresh = () => from.refresh();
  const more = () => void from.more?.();
  const places = rows.map(placeOf);
  const place = useMoved<HTMLDivElement>(places, (all) => {
    if (!list.current || !scroller.current) return all;
    const { scrollTop, clientHeight } = scroller.current;
    const last = list.current.findItemIndex(scrollTop + clientHeight);
    return all.slice(list.current.findItemIndex(scrollTop), last + 1);
  });

  const content = () => {
    if (from.indicator.visible) return <Spinner />;
    if (state === 'loading') return null;
    if (isEmpty) return failed ? <LoadFailure onRetry={refresh} /> : empty;
    return (
      <>
        <Rows
          rows={rows}
          places={places}
          about={about}
          keyOf={keyOf}
          isHead={isHead}
          cards={cards}
          inSight={inSight}
          followsEnd={followsEnd}
          scroller={scroller}
          list={list}
        >
          {children}
        </Rows>
        <div className={styles.end}>
          {state === 'more' && <Ring />}
          {state === 'ready' && failed !== 'more' && <NearEnd scroller={scroller} onReach={more} />}
          {failed === 'more' && <LoadFailureLine onRetry={more} />}
        </div>
      </>
    );
  };

  return (
    <div ref={place} className={styles.list}>
      {failed === 'refreshing' && !isEmpty && <LoadFailureLine onRetry={refresh} />}
      <PullToRefresh
        ref={scroller}
        onRefresh={pull ? refresh : undefined}
        refreshing={state === 'refreshing'}
      >
        {content()}
      </PullToRefresh>
    </div>
  );
}) as <Row>(props: RefreshListProps<Row>) => ReactNode;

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

function Rows<Row>({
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
  const headAt = headKey === undefined ? -1 : rows.findIndex((row) => keyOf(row) === headKey);
  const head = rows[headAt];
  const headPlace = useRef<HTMLDivElement>(null);

  const grouped = useMemo(() => inGroups(rows, places, isHead), [places]);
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
    if (!isHead || !list.current) return;
    const shown = offset > 0 ? rows.slice(0, list.current.findItemIndex(offset) + 1) : [];
    const above = shown.findLast(isHead);
    setHeadKey(above && keyOf(above));
  };
  useLayoutEffect(() => follow(list.current?.scrollOffset ?? 0), [rows]);

  useEffect(() => {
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
  return draw(row, index);
}) as <Row>(props: DrawnProps<Row>) => ReactNode;

/** The virtualizer takes no taps for a while after each scroll, and so would lose those of a quick thumb. */
function RowsPlace({ ref, style, children }: CustomContainerComponentProps) {
  return (
    <div ref={ref} style={{ ...style, pointerEvents: undefined }}>
      {children}
    </div>
  );
}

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
