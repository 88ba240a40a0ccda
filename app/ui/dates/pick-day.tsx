import { useState } from 'react';
import { isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import { MonthGrid } from './month-grid';
import { MonthStepper } from './month-stepper';
import { calendarWindow } from './months';
import styles from './pickers.module.css';

interface DayOptions {
  value?: Date | undefined;
  /** The first and the last day that can be chosen: nine months back and ahead without them. */
  min?: Date;
  max?: Date;
  /** Monday 1 to Sunday 7. They look different. */
  weekendDays?: readonly number[];
  isHoliday?: (day: Date) => boolean;
  /** Days that can't be chosen. */
  isClosed?: (day: Date) => boolean;
}

export function pickDay(layers: Layers, options: DayOptions): Promise<Date | undefined> {
  return openSheet<Date>(layers, { label: t('Chọn ngày') }, (close) => (
    <DayPicker {...options} onPick={close} />
  ));
}

interface DayPickerProps extends DayOptions {
  onPick: (day: Date) => void;
}

function DayPicker({ value, isHoliday, isClosed, onPick, ...options }: DayPickerProps) {
  const chosen = value ?? new Date();
  const calendar = { ...windowWith(chosen), ...options };
  const [month, setMonth] = useState(chosen);
  return (
    <div className={styles.day}>
      <MonthStepper
        {...calendar}
        month={month}
        onMonth={setMonth}
        title={t('Tháng value', { month: month.getMonth() + 1 })}
      />
      <MonthGrid
        {...calendar}
        month={month}
        onMonth={setMonth}
        look={(day) => {
          if (isSameDate(day, chosen)) return { chosen: 'circle' };
          const closed = isClosed?.(day);
          return isHoliday?.(day) ? { closed, dot: 'danger', meaning: t('Nghỉ lễ') } : { closed };
        }}
        onDay={(day) => !isSameDate(day, value) && onPick(day)}
      />
    </div>
  );
}

/** A day that lies beyond the usual months has its own around it. */
function windowWith(day: Date) {
  const usual = calendarWindow();
  return day < usual.min || day > usual.max ? calendarWindow(day) : usual;
}
