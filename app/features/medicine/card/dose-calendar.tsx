import type { ComponentProps } from 'react';
import { isSameDate, weekdayOf } from '#text/dates.ts';
import { MarkedDays } from '#ui/dates/marked-days.tsx';
import type { Tone } from '#ui/tone.ts';
import { outcomes } from '../outcomes';
import { EMedicineUsedStatus, type MedicineDose } from '../records';

interface DoseCalendarProps extends Omit<ComponentProps<typeof MarkedDays>, 'marks'> {
  doses: readonly MedicineDose[];
}

/** A month in which the days with medicine are marked and can be chosen. */
export function DoseCalendar({ doses, weekendDays, ...calendar }: DoseCalendarProps) {
  return (
    <MarkedDays
      {...calendar}
      // A dose that is due on a weekend must be in reach too.
      weekendDays={weekendDays.filter(
        (weekday) => !doses.some(({ day }) => day && weekdayOf(day) === weekday),
      )}
      marks={marksOf(doses)}
    />
  );
}

function marksOf(doses: readonly MedicineDose[]) {
  const marks: { day: Date; tones: Tone[] }[] = [];
  for (const { day, status } of doses) {
    const { tone } = outcomes[status];
    const mark = marks.find((one) => isSameDate(one.day, day));
    if (!mark) day && marks.push({ day, tones: [tone] });
    // Only two marks have room: the open one must be among them.
    else if (status === EMedicineUsedStatus.waitingForUse) mark.tones.unshift(tone);
    else mark.tones.push(tone);
  }
  return marks;
}
