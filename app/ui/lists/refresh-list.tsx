import { observer } from 'mobx-react-lite';
import { type Key, type ReactNode, useRef } from 'react';
import type { VirtualizerHandle } from 'virtua';
import type { Source } from '#state/reading.ts';
import { EmptyState } from '../basics/empty-state';
import { LoadFailure, LoadFailureLine } from '../basics/load-failure';
import { Ring, Spinner } from '../basics/spinner';
import { useMoved } from '../moved';
import { NearEnd } from './near-end';
import { PullToRefresh } from './pull-to-refresh';
import styles from './refresh-list.module.css';
import { Rows } from './rows';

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
  const isOld = failed === 'refreshing' && !isEmpty;
  // The line that says so moves all rows. An empty list has no keys, so that its first rows count as new.
  const keys = places.length > 0 ? [isOld, ...places] : [];
  const place = useMoved<HTMLDivElement>(keys, ([line, ...all]) => {
    if (!list.current || !scroller.current) return [line, ...all];
    const { scrollTop, clientHeight } = scroller.current;
    const last = list.current.findItemIndex(scrollTop + clientHeight);
    return [line, ...all.slice(list.current.findItemIndex(scrollTop), last + 1)];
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
      {isOld && <LoadFailureLine onRetry={refresh} />}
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
