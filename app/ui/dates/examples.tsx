/*
 * Shows the date components at work for the gallery, one entry for each use. Every entry keeps its
 * own state and hands it to the component together with a setter, so a choice comes straight back
 * as the new value. The pickers are awaited, since they answer with a promise. The days, weekends
 * and tones shared by the entries are made up relative to the current day, so the samples don't go
 * stale.
 */
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { addDays, formatDate, isSameDate, weekdayOf } from '#text/dates.ts';
import { Button } from '../basics/button';
import type { Tone } from '../tone';
import { DayStrip } from './day-strip';
import { MarkedDays } from './marked-days';
import { MonthGrid } from './month-grid';
import { MonthStepper } from './month-stepper';
import { pickDateRange } from './pick-date-range';
import { pickDay } from './pick-day';
import { pickMonth } from './pick-month';
import type { DayRange } from './picking';
import { StepperBar } from './stepper-bar';

/**
 * Read once when the module loads, so that all entries agree on it; it carries the time of day
 * too.
 */
const today = new Date();
const weekendDays = [6, 7];
/**
 * Picked by the day of the month modulo six: the 3rd gets `leave`, the 5th `no-leave`, the 10th
 * index 4, `present`.
 */
const states: Tone[] = ['present', 'present', 'present', 'leave', 'present', 'no-leave'];

export const examples: Examples['examples'] = {
  'Pick a day': ({ layers }) => {
    const [day, setDay] = useState(today);
    return (
      <Button
        onClick={async () => {
          const isHoliday = (date: Date) => isSameDate(date, addDays(today, 2));
          const next = await pickDay(layers, { value: day, weekendDays, isHoliday });
          // Without an answer the earlier day stays.
          if (next) setDay(next);
        }}
      >
        {formatDate(day)}
      </Button>
    );
  },
  'Pick a month': ({ layers }) => {
    const [month, setMonth] = useState(today);
    return (
      <Button onClick={async () => setMonth((await pickMonth(layers, month)) ?? month)}>
        {formatDate(month, 'M/yyyy')}
      </Button>
    );
  },
  'Pick a range': ({ layers }) => {
    // Both ends belong to the range, so it starts out five days long.
    const [range, setRange] = useState<DayRange>({ start: today, end: addDays(today, 4) });
    return (
      <Button
        onClick={async () =>
          setRange((await pickDateRange(layers, { ...range, weekendDays })) ?? range)
        }
      >
        {formatDate(range.start)} – {formatDate(range.end)}
      </Button>
    );
  },
  'Day strip': () => {
    const [day, setDay] = useState(today);
    return (
      <>
        <DayStrip day={day} onDay={setDay} />
        <Button onClick={() => setDay(new Date())}>Hôm nay</Button>
      </>
    );
  },
  "A child's month": () => {
    const [month, setMonth] = useState(today);
    return (
      <>
        <MonthStepper month={month} onMonth={setMonth} />
        <MonthGrid
          month={month}
          onMonth={setMonth}
          weekendDays={weekendDays}
          look={(day, outside) => {
            // The order of these checks decides: a 2nd that falls on a Sunday stays plain, because
            // weekends return before the ring is considered.
            if (outside || weekendDays.includes(weekdayOf(day)) || day > today) return {};
            if (day.getDate() === 2) return { ring: true, meaning: 'Nghỉ lễ' };
            // Holds for the 9th, 18th and 27th, which therefore get a dot and no tone.
            if (day.getDate() % 9 === 0) return { dot: 'waiting', meaning: 'Chưa điểm danh' };
            return { tone: states[day.getDate() % states.length] };
          }}
        />
      </>
    );
  },
  'Working time': () => {
    // With `max` at today the strip ends with the current month, and bars appear only on days
    // before today.
    const [month, setMonth] = useState(today);
    const [chosen, setChosen] = useState<Date>();
    return (
      <MonthGrid
        month={month}
        onMonth={setMonth}
        max={today}
        look={(day) => ({
          chosen: isSameDate(day, chosen) ? 'tile' : undefined,
          bars: day < today ? [states[day.getDate() % states.length] ?? 'present'] : [],
        })}
        onDay={setChosen}
      />
    );
  },
  'Marked days': () => {
    // Tomorrow's mark has three tones to show the limit: the grid draws the first two and drops
    // `faint`.
    const [month, setMonth] = useState(today);
    const [chosen, setChosen] = useState<Date>();
    return (
      <MarkedDays
        month={month}
        onMonth={setMonth}
        marks={[
          { day: addDays(today, -1), tones: ['accent'] },
          { day: today, tones: ['accent', 'faint'] },
          { day: addDays(today, 1), tones: ['waiting', 'waiting', 'faint'] },
        ]}
        weekendDays={weekendDays}
        chosen={chosen}
        onChoose={setChosen}
      />
    );
  },
  Stepper: () => {
    // Runs from 1 to 4. At either end the handler is left undefined, so week 1 has no way back and
    // week 4 none ahead.
    const [week, setWeek] = useState(1);
    return (
      <StepperBar
        title={`Tuần ${week} - Tháng 3`}
        onPrevious={week > 1 ? () => setWeek(week - 1) : undefined}
        onNext={week < 4 ? () => setWeek(week + 1) : undefined}
        band
      />
    );
  },
};
