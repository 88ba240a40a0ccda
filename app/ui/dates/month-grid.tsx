/*
 * Shows a month as one page of a sideways scrolling strip and keeps the strip and the `month` prop
 * in step both ways. A new `month` scrolls the strip to its page; a strip that the user has
 * brought to rest on another page reports that month through `onMonth`. The `following` ref tells
 * these two movements apart, so that the strip's own scrolling isn't taken for a choice. Arrow
 * keys move a focused day, which may turn the month as well. The caller must pass the reported
 * month back in, since the grid holds none itself.
 */
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import {
  addDays,
  daysBetween,
  endOfWeek,
  shortWeekdayLabel,
  startOfMonth,
  startOfWeek,
  weekdayOf,
} from '#text/dates.ts';
import { type DayLook, MonthDays } from './month-days';
import styles from './month-grid.module.css';
import { calendarWindow, monthsApart } from './months';

interface MonthGridProps {
  /** Any day of the month that shows. */
  month: Date;
  onMonth: (month: Date) => void;
  /** The first and the last day that can be tapped. There are no months beyond theirs. */
  min?: Date;
  max?: Date;
  /** Monday 1 to Sunday 7. */
  weekendDays?: readonly number[];
  /** Days `outside` the month fill up its first and last week. */
  look?: (day: Date, outside: boolean) => DayLook;
  onDay?: (day: Date) => void;
}

/** How long the months must stand still where the browser doesn't tell that they do. */
const SETTLED = 100;

/**
 * 1 January 2024 was a Monday, so these seven dates give the headings from Monday to Sunday.
 */
const weekdays = Array.from({ length: 7 }, (_, index) => new Date(2024, 0, index + 1));

/** The one month calendar. Months lie side by side in a strip that the finger moves. */
export const MonthGrid = observer(
  ({
    month,
    onMonth,
    min = calendarWindow().min,
    max = calendarWindow().max,
    weekendDays = [7],
    look = () => ({}),
    onDay = () => {},
  }: MonthGridProps) => {
    // Both end months count: from April 2023 to October 2024 they are 18 apart, which makes 19
    // pages.
    const count = monthsApart(min, max) + 1;
    // A month outside the bounds shows the nearest page there is.
    const shown = Math.min(Math.max(monthsApart(min, month), 0), count - 1);
    const strip = useRef<HTMLDivElement>(null);
    const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
    /** While the strip moves by itself to the month that shows, where it stands says nothing. */
    const following = useRef(false);
    // The page nearest to where the strip stands now, which runs ahead of `shown` during a swipe.
    // Only the shown page and those within one of this are filled; the rest are empty boxes that
    // keep the width.
    const [inSight, setInSight] = useState(shown);
    const [reached, setReached] = useState<Date>();

    useLayoutEffect(() => {
      const box = strip.current;
      const isMoving = following.current;
      // After a swipe the strip already stands on the new month and needs no scrolling. If it is
      // still following an older target, it must be sent on even when it happens to pass the right
      // page.
      if (!box || (placeOf(box) === shown && !isMoving)) return;
      following.current = true;
      // A jump out of a movement would end beside the month.
      const behavior = isMoving || Math.abs(placeOf(box) - shown) === 1 ? 'smooth' : 'instant';
      box.scrollTo({ left: shown * box.clientWidth, behavior });
    }, [shown]);

    useEffect(() => () => clearTimeout(settling.current), []);

    // A rest on the shown page ends the following. A rest elsewhere counts as the user's choice
    // only when the strip wasn't following: at page 10 with 9 shown, it reports the month ten
    // after that of `min`.
    const onScrollEnd = () => {
      if (!strip.current) return;
      const index = placeOf(strip.current);
      if (index === shown) following.current = false;
      else if (!following.current) onMonth(startOfMonth(min, index));
    };

    // A finger or wheel breaks into the strip's own movement, so the next rest is the user's
    // again.
    const takeOver = () => {
      following.current = false;
    };

    const onScroll = () => {
      if (strip.current) setInSight(placeOf(strip.current));
      // Browsers with `scrollend` call `onScrollEnd` themselves. Elsewhere each scroll event
      // restarts the timer, so it fires only after the last one.
      if ('onscrollend' in window) return;
      clearTimeout(settling.current);
      settling.current = setTimeout(onScrollEnd, SETTLED);
    };

    const onKey = (event: KeyboardEvent, day: Date) => {
      const target = dayByKey(event.key, day);
      // Other keys, such as Tab, keep their usual effect.
      if (!target) return;
      event.preventDefault();
      const next = clampDay(target, min, max);
      // Gives `MonthDays` the day to focus. Right from 31 January reaches 1 February, so the month
      // must turn too, or the focused day would lie on an inert page.
      setReached(next);
      if (monthsApart(month, next) !== 0) onMonth(next);
    };

    return (
      <div>
        <div className={styles.weekdays} aria-hidden="true">
          {weekdays.map((day) => (
            <span
              key={day.getDay()}
              data-weekend={weekendDays.includes(weekdayOf(day)) || undefined}
            >
              {shortWeekdayLabel(day)}
            </span>
          ))}
        </div>
        <div
          ref={strip}
          className={styles.strip}
          onPointerDown={takeOver}
          onWheel={takeOver}
          onScroll={onScroll}
          onScrollEnd={onScrollEnd}
        >
          {Array.from({ length: count }, (_, index) => startOfMonth(min, index)).map(
            (page, index) => (
              <div key={page.getTime()} className={styles.month} inert={index !== shown}>
                {(index === shown || Math.abs(index - inSight) <= 1) && (
                  <MonthDays
                    month={page}
                    min={min}
                    max={max}
                    weekendDays={weekendDays}
                    reached={reached}
                    look={look}
                    onDay={onDay}
                    onKey={onKey}
                  />
                )}
              </div>
            ),
          )}
        </div>
      </div>
    );
  },
);

function placeOf(strip: HTMLElement): number {
  // Rounds to the nearest page: 590 pixels along a strip 400 wide is 1.475, page 1. A strip
  // without width would otherwise divide by zero.
  return Math.round(strip.scrollLeft / (strip.clientWidth || 1));
}

function dayByKey(key: string, day: Date): Date | undefined {
  switch (key) {
    case 'ArrowLeft':
      return addDays(day, -1);
    case 'ArrowRight':
      return addDays(day, 1);
    case 'ArrowUp':
      return addDays(day, -7);
    case 'ArrowDown':
      return addDays(day, 7);
    case 'Home':
      return startOfWeek(day);
    case 'End':
      return endOfWeek(day);
    case 'PageUp':
      // Leads to the first day of the month before, not to the same date in it.
      return startOfMonth(day, -1);
    case 'PageDown':
      return startOfMonth(day, 1);
    default:
      return undefined;
  }
}

/**
 * Keeps the keys within the bounds: with `min` on 15 April, Page Up from 10 May aims at 1 April
 * and lands on the 15th.
 */
function clampDay(day: Date, min: Date, max: Date): Date {
  if (daysBetween(min, day) < 0) return min;
  return daysBetween(day, max) < 0 ? max : day;
}
