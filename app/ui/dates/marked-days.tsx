import type { ComponentProps } from 'react';
import { isSameDate } from '#text/dates.ts';
import type { Tone } from '../tone';
import { MonthGrid } from './month-grid';
import { pickMarkedDay } from './picking';

interface MarkedDaysProps
  extends Pick<ComponentProps<typeof MonthGrid>, 'month' | 'onMonth' | 'min' | 'max'> {
  /** The days that can be chosen, each with the colours of its bars; two of them show. */
  marks: readonly { day: Date; tones: readonly Tone[] }[];
  /** Monday 1 to Sunday 7: never chosen, marked or not. */
  weekendDays: readonly number[];
  chosen: Date | undefined;
  onChoose: (day: Date | undefined) => void;
}

export function MarkedDays({ marks, chosen, onChoose, ...calendar }: MarkedDaysProps) {
  const markedDays = marks.map(({ day }) => day);
  const choiceAfter = (day: Date) => pickMarkedDay(day, chosen, markedDays, calendar.weekendDays);
  return (
    <MonthGrid
      {...calendar}
      look={(day) => ({
        chosen: isSameDate(day, chosen) ? 'tile' : undefined,
        bars: marks.find((mark) => isSameDate(mark.day, day))?.tones,
        idle: choiceAfter(day) === chosen,
      })}
      onDay={(day) => {
        const next = choiceAfter(day);
        if (next !== chosen) onChoose(next);
      }}
    />
  );
}
