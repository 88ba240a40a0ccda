/*
 * Shows a legend and, below it, a line per class with its photo, name, total and a divided bar.
 * `ClassBars` hands total and segments to `StackedBar`, which turns the counts into widths by
 * flex-grow. Legend and segments are matched by their `tone` alone.
 */
import { EmptyState } from '../basics/empty-state';
import { Avatar } from '../pictures/avatar';
import type { Tone } from '../tone';
import styles from './class-bars.module.css';

interface Segment {
  /**
   * Undefined counts as 0 and draws no segment.
   */
  count: number | undefined;
  tone: Tone;
}

interface ClassBarsProps {
  legend: readonly { label: string; tone: Tone }[];
  classes: readonly {
    /**
     * Serves as the React key, so it must differ between the classes.
     */
    id: string | undefined;
    name: string | undefined;
    photo: string | undefined;
    /**
     * Undefined reads as 0 in the heading and leaves the bar empty.
     */
    total: number | undefined;
    segments: readonly Segment[];
  }[];
  /** Instead of the classes when there are none. */
  empty: string;
}

/** The classes of the school side by side. */
export function ClassBars({ legend, classes, empty }: ClassBarsProps) {
  return (
    <div className={styles.place}>
      <ul className={styles.legend}>
        {legend.map(({ label, tone }) => (
          <li key={label} data-tone={tone}>
            {label}
          </li>
        ))}
      </ul>
      {classes.length === 0 && (
        <EmptyState picture="ic_confirm_attendance_in_school" message={empty} />
      )}
      {classes.map(({ id, name, photo, total, segments }) => (
        <div key={id} className={styles.class}>
          <Avatar photo={photo} instead="ic_class_default" />
          <div>
            <p className={styles.head}>
              <b>{name}</b>
              {total ?? 0} học sinh
            </p>
            <StackedBar total={total} segments={segments} />
          </div>
        </div>
      ))}
    </div>
  );
}

interface StackedBarProps {
  total: number | undefined;
  /** From the left edge to the right one. */
  segments: readonly Segment[];
}

/** How a class divides. Where not everybody is counted, the rest of the bar stays empty. */
function StackedBar({ total = 0, segments }: StackedBarProps) {
  // A total of 30 with counts of 20 and 6 leaves 4, drawn as an empty span that grows by 4. When
  // the counts reach or exceed the total, no such span is drawn and the segments share the whole
  // width.
  const rest = segments.reduce((left, { count = 0 }) => left - count, total);
  // The tone is the key of a segment, so it may occur once in a bar. Of three segments the first
  // gets z-index 3 and the last 1, which puts an earlier one above the next.
  return (
    <div className={styles.bar}>
      {total > 0 &&
        segments.map(
          ({ count = 0, tone }, index) =>
            count > 0 && (
              <span
                key={tone}
                data-tone={tone}
                className={styles.segment}
                style={{ flexGrow: count, zIndex: segments.length - index }}
              >
                {count}
              </span>
            ),
        )}
      {rest > 0 && <span style={{ flexGrow: rest }} />}
    </div>
  );
}
