/*
 * Steps a month back or ahead through a `StepperBar`, reporting the first day of the new month. A
 * direction gets a handler only while a month remains that way within the bounds.
 */
import { startOfMonth } from '#text/dates.ts';
import { monthTitle } from './month-days';
import { calendarWindow, monthsApart } from './months';
import { StepperBar } from './stepper-bar';

interface MonthStepperProps {
  month: Date;
  onMonth: (month: Date) => void;
  /** There are no months beyond those of these days. */
  min?: Date;
  max?: Date;
  title?: string;
}

export function MonthStepper({
  month,
  onMonth,
  min = calendarWindow().min,
  max = calendarWindow().max,
  title = monthTitle(month),
}: MonthStepperProps) {
  // Returns a handler rather than stepping at once, so it can be called while drawing.
  const step = (months: number) => () => onMonth(startOfMonth(month, months));
  return (
    <StepperBar
      title={title}
      onPrevious={monthsApart(min, month) > 0 ? step(-1) : undefined}
      onNext={monthsApart(month, max) > 0 ? step(1) : undefined}
    />
  );
}
