/*
 * Lets the user pick a first and last day in a sheet. `RangePicker` keeps a draft of the range
 * along with the end that the next tap sets. Tapping a date box switches that end, tapping a day
 * runs the draft through `pickInRange`, and only the confirm button hands the range to `close`,
 * which settles the promise.
 */
import { useState } from 'react';
import { coversDay, formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import { Icon } from '../icons/icon';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import { SheetForm } from '../overlays/sheet-form';
import type { DayLook } from './month-days';
import { MonthGrid } from './month-grid';
import { MonthStepper } from './month-stepper';
import styles from './pickers.module.css';
import { type DayRange, pickInRange, type RangeChoice } from './picking';

interface RangeOptions extends DayRange {
  /** Monday 1 to Sunday 7. */
  weekendDays?: readonly number[];
}

/**
 * The promise may give undefined, so callers need a range to fall back on.
 */
export function pickDateRange(
  layers: Layers,
  options: RangeOptions,
): Promise<DayRange | undefined> {
  return openSheet<DayRange>(layers, { title: t('Chọn ngày') }, (close) => (
    <RangePicker {...options} onPick={close} />
  ));
}

interface RangePickerProps extends RangeOptions {
  onPick: (range: DayRange) => void;
}

function RangePicker({ start, end, weekendDays, onPick }: RangePickerProps) {
  // Begins with the given range, and the first tap sets its start. `next` serves the picker alone
  // and is left out of the answer.
  const [choice, setChoice] = useState<RangeChoice>({ start, end, next: 'start' });
  // Kept apart from the choice, so leafing through months, by stepper or by swipe, doesn't alter
  // the range.
  const [month, setMonth] = useState(start);

  // The visible label is hidden from screen readers because the button's own name already contains
  // it.
  const dateBox = (place: 'start' | 'end', label: string) => (
    <div className={styles.end}>
      <span aria-hidden="true">{label}</span>
      <button
        type="button"
        aria-label={`${label}: ${formatDate(choice[place])}`}
        aria-pressed={choice.next === place}
        onClick={() => setChoice({ ...choice, next: place })}
      >
        {formatDate(choice[place])}
      </button>
    </div>
  );

  return (
    <SheetForm
      answers={
        <Button size="large" block onClick={() => onPick({ start: choice.start, end: choice.end })}>
          {t('Xác nhận')}
        </Button>
      }
    >
      <div className={styles.ends}>
        {dateBox('start', t('Từ ngày'))}
        <Icon name="ArrowRight" size={16} />
        {dateBox('end', t('Đến ngày'))}
      </div>
      <MonthStepper month={month} onMonth={setMonth} />
      <div className={styles.range}>
        <MonthGrid
          month={month}
          onMonth={setMonth}
          {...(weekendDays && { weekendDays })}
          look={(day) => lookInRange(day, choice)}
          onDay={(day) => setChoice(pickInRange(choice, day))}
        />
      </div>
    </SheetForm>
  );
}

/**
 * For the 3rd to the 7th, the 3rd is `start`, the 4th to 6th are `inside` and the 7th is `end`.
 */
function lookInRange(day: Date, { start, end }: DayRange): DayLook {
  if (!coversDay(start, end, day)) return {};
  // Must come before the checks of the ends: a range of one day would otherwise be drawn as a
  // start with nothing after it.
  if (isSameDate(start, end)) return { chosen: 'circle' };
  if (isSameDate(day, start)) return { chosen: 'circle', range: 'start' };
  return isSameDate(day, end) ? { chosen: 'circle', range: 'end' } : { range: 'inside' };
}
