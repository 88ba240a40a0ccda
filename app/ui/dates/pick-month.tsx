/*
 * Lets a month be chosen in a sheet, on one wheel of months and one of years. Both wheels work
 * with row indexes, which the picker keeps in its own state. Only the button turns them into a
 * date and hands it to close, so turning a wheel alone reports nothing to the caller.
 */
import { useState } from 'react';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import styles from './pickers.module.css';
import { Wheel } from './wheel';

const FIRST_YEAR = 2000;

/**
 * Rows 0 to 100 stand for the years 2000 to 2100.
 */
const years = Array.from({ length: 101 }, (_, index) => `${FIRST_YEAR + index}`);

/** Resolves with the first day of the chosen month. */
export function pickMonth(layers: Layers, value: Date, title?: string): Promise<Date | undefined> {
  return openSheet<Date>(layers, title ? { title } : { label: t('Chọn tháng') }, (close) => (
    <MonthPicker value={value} onPick={close} />
  ));
}

function MonthPicker({ value, onPick }: { value: Date; onPick: (month: Date) => void }) {
  const [month, setMonth] = useState(value.getMonth());
  // Kept as a row, not as a year: 2024 is row 24, and the button adds FIRST_YEAR again.
  const [year, setYear] = useState(value.getFullYear() - FIRST_YEAR);
  const months = Array.from({ length: 12 }, (_, row) => t('Tháng value', { month: row + 1 }));
  return (
    <div className={styles.month}>
      <div className={styles.wheels}>
        <Wheel label={t('Tháng')} rows={months} index={month} onIndex={setMonth} />
        <Wheel label={t('Năm')} rows={years} index={year} onIndex={setYear} />
      </div>
      <Button block onClick={() => onPick(new Date(FIRST_YEAR + year, month))}>
        {t('Xác nhận')}
      </Button>
    </div>
  );
}
