import { useEffect, useRef, useState } from 'react';
import { VList, type VListHandle } from 'virtua';
import { addDays, daysBetween, eachDay, formatDate, weekdayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import styles from './day-strip.module.css';

/** How many days it goes back and ahead. */
const REACH = 365;
/** A slow phone that first had to measure would give up on the way to the chosen day. */
const DAY_WIDTH = 108;

interface DayStripProps {
  day: Date;
  onDay: (day: Date) => void;
}

/** The days side by side. A chosen day that is out of sight comes back by itself or by an arrow. */
export function DayStrip({ day, onDay }: DayStripProps) {
  const [days] = useState(() => eachDay(addDays(new Date(), -REACH), addDays(new Date(), REACH)));
  const chosen = daysBetween(days[0] ?? day, day);
  const place = useRef<HTMLDivElement>(null);
  const strip = useRef<VListHandle>(null);
  const placed = useRef(false);
  const [side, setSide] = useState<'left' | 'right'>();

  const bringBack = () => {
    const offset = -(place.current?.clientWidth ?? 0) / 10;
    strip.current?.scrollToIndex(chosen, { offset, smooth: placed.current });
  };

  useEffect(() => {
    const newSide = sideOf(strip.current, chosen);
    setSide(newSide);
    if (!days[chosen]) return;
    if (placed.current && !newSide) {
      strip.current?.scrollToIndex(chosen, { align: 'nearest', smooth: true });
      return;
    }
    bringBack();
    placed.current = true;
  }, [chosen]);

  return (
    <div ref={place} className={styles.strip}>
      <VList
        ref={strip}
        horizontal
        itemSize={DAY_WIDTH}
        data={days}
        className={styles.days}
        onScroll={() => setSide(sideOf(strip.current, chosen))}
      >
        {(date, index) => (
          <button
            key={index}
            type="button"
            className={styles.day}
            aria-pressed={index === chosen}
            onClick={() => onDay(date)}
          >
            {weekdayLabel(date)}
            <span className={styles.date}>{formatDate(date, 'dd/MM')}</span>
          </button>
        )}
      </VList>
      {(['left', 'right'] as const).map((edge) => (
        <div key={edge} className={styles[edge]} inert={side !== edge}>
          <IconButton
            icon={edge === 'left' ? 'ic_button_back' : 'ic_button_next'}
            label={t('Về ngày đang chọn')}
            className={styles.arrow}
            onClick={bringBack}
          />
        </div>
      ))}
    </div>
  );
}

/** Where the chosen day lies when it is out of sight; nowhere before the strip is measured. */
function sideOf(strip: VListHandle | null, chosen: number): 'left' | 'right' | undefined {
  if (!strip?.viewportSize) return undefined;
  const start = strip.getItemOffset(chosen);
  if (start + strip.getItemSize(chosen) <= strip.scrollOffset) return 'left';
  return start >= strip.scrollOffset + strip.viewportSize ? 'right' : undefined;
}
