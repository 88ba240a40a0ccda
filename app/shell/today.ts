import { createAtom } from 'mobx';
import { isSameDate } from '#text/dates.ts';

const midnight = createAtom('midnight');

/** Drawn again on a new day: a page on which something was typed is still open then. */
export function isToday(day: Date | undefined): boolean {
  midnight.reportObserved();
  return isSameDate(day, new Date());
}

export function tellNewDay() {
  midnight.reportChanged();
}
