import { observer } from 'mobx-react-lite';
import type { KeyboardEvent } from 'react';
import { coversDay, formatDate, isSameDate, weekdayDateLabel, weekdayOf } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { Tone } from '../tone';
import styles from './month-grid.module.css';
import { monthsApart, weeksOf } from './months';

/** How one day looks; a day without any of these is a plain number. */
export interface DayLook {
  /** A full circle, or a pale tile. */
  chosen?: 'circle' | 'tile' | undefined;
  /** Its place in a range of days. */
  range?: 'start' | 'inside' | 'end' | undefined;
  /** Colours the number and, paler, a tile behind it. */
  tone?: Tone | undefined;
  /** Short bars under the number. */
  bars?: readonly Tone[] | undefined;
  dot?: Tone | undefined;
  ring?: boolean | undefined;
  /** It can't be chosen; the arrow keys still lead across it. */
  closed?: boolean | undefined;
  /** Nor can this one, which looks like any other. */
  idle?: boolean | undefined;
  /** What the look says, for those who don't see it. */
  meaning?: string | undefined;
}

interface MonthDaysProps {
  month: Date;
  min: Date;
  max: Date;
  weekendDays: readonly number[];
  /** Where the arrow keys have led. */
  reached: Date | undefined;
  look: (day: Date, outside: boolean) => DayLook;
  onDay: (day: Date) => void;
  onKey: (event: KeyboardEvent, day: Date) => void;
}

export const MonthDays = observer((props: MonthDaysProps) => {
  const { month, min, max, weekendDays, reached, look, onDay, onKey } = props;
  const today = new Date();
  const tabStop = [reached, today].find((day) => day && monthsApart(month, day) === 0) ?? month;
  return (
    // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the arrow keys lead through it
    <table role="grid" className={styles.days} aria-label={monthTitle(month)}>
      <tbody>
        {weeksOf(month).map((week, index) => (
          <tr key={index}>
            {week.map((day) => {
              const outside = monthsApart(month, day) !== 0;
              const { chosen, range, tone, bars = [], ...marks } = look(day, outside);
              const { dot, ring, closed, idle, meaning } = marks;
              const label = weekdayDateLabel(day);
              return (
                <td key={day.getDay()}>
                  <button
                    type="button"
                    ref={!outside && isSameDate(day, reached) ? takeFocus : undefined}
                    className={styles.day}
                    disabled={!coversDay(min, max, day)}
                    aria-disabled={closed || idle || undefined}
                    data-closed={closed || undefined}
                    tabIndex={!outside && isSameDate(day, tabStop) ? 0 : -1}
                    onClick={() => closed || onDay(day)}
                    onKeyDown={(event) => onKey(event, day)}
                    aria-label={meaning ? `${label}, ${meaning}` : label}
                    aria-current={isSameDate(day, today) ? 'date' : undefined}
                    aria-pressed={!!chosen || !!range}
                    data-outside={outside || undefined}
                    data-weekend={weekendDays.includes(weekdayOf(day)) || undefined}
                    data-chosen={chosen}
                    data-range={range}
                    data-tone={tone}
                    data-ring={ring || undefined}
                  >
                    <span className={styles.number}>{formatDate(day, tone ? 'dd' : 'd')}</span>
                    {dot && <span className={styles.dot} data-tone={dot} />}
                    {bars.length > 0 && (
                      <span className={styles.bars}>
                        {bars.slice(0, 2).map((bar, at) => (
                          <span key={at} data-tone={bar} />
                        ))}
                      </span>
                    )}
                  </button>
                </td>
              );
            })}
          </tr>
        ))}
      </tbody>
    </table>
  );
});

export function monthTitle(month: Date): string {
  return t('Tháng value', { month: formatDate(month, 'M/yyyy') });
}

// The same function at every drawing: React calls it only when the focus moves to another day.
function takeFocus(day: HTMLElement | null) {
  day?.focus({ preventScroll: true });
}
