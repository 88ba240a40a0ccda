/*
 * Keeps the state of a month of one's own attendance: a loader for today, a loader for the month's
 * list, the month that shows and the day picked in it. The getters derive what is on view from
 * these, so nothing else has to be kept in step. Until `refresh` or `showMonth` has brought the
 * month, `days` is empty. Moving to another month drops the picked day and loads the list again.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { dateOnly, endOfMonth, formatDate, isSameDate, startOfMonth } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { monthsApart } from '#ui/dates/months.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { byTimes, type OwnDay } from '../own-day';
import { OwnTime } from '../own-time';
import type { EmployeeAttendance, EmployeeAttendanceMonth } from '../records';
import { fetchOwnDay, fetchWorkMonth } from '../requests';

export interface WorkMonthArgs {
  /** Any day of the month to show; without it the current one. */
  month?: Date | undefined;
}

const MONTHS_BACK = 12;

/** The own working days of a month, and where today stands. */
export class WorkMonth {
  readonly today: Loader<Date, OwnDay>;
  readonly work: Loader<Date, EmployeeAttendanceMonth>;
  readonly own: OwnTime;
  /** Today in the current month, else the last day: the service counts up to it. */
  month: Date;
  chosen: Date | undefined = undefined;

  constructor(
    readonly app: App,
    { month = new Date() }: WorkMonthArgs = {},
  ) {
    this.today = new Loader(async (day, signal) =>
      byTimes(await fetchOwnDay(app.service, day, signal)),
    );
    this.work = new Loader((day, signal) => fetchWorkMonth(app.service, day, signal));
    // A function rather than a value, so that each look at `own` finds the present date and
    // whatever `today` has loaded by then.
    this.own = new OwnTime(app, () => ({ date: new Date(), day: this.today.value }));
    this.month = lastDayOf(month);
    // With `deep: false` the loaded records and dates stay plain objects: a change is noticed when
    // a field is replaced, not when something inside it is altered.
    makeAutoObservable(this, { own: false }, { autoBind: true, deep: false });
  }

  start() {
    return this.refresh();
  }

  async refresh(): Promise<void> {
    // Worked out anew because the date may have moved on: a page opened on the 27th and refreshed
    // on the 28th has to ask up to the 28th.
    this.month = lastDayOf(this.month);
    await Promise.all([this.today.load(dateOnly(new Date())), this.work.load(this.month)]);
  }

  get reach() {
    const now = new Date();
    return { min: startOfMonth(now, -MONTHS_BACK), max: endOfMonth(now) };
  }

  showMonth(month: Date) {
    this.month = lastDayOf(month);
    this.chosen = undefined;
    return this.work.load(this.month);
  }

  async chooseMonth() {
    // One more than `MONTHS_BACK`, since 0 back is the current month: 12 back makes 13 choices.
    const months = Array.from({ length: MONTHS_BACK + 1 }, (_, back) =>
      startOfMonth(new Date(), -back),
    );
    const month = await chooseOption(this.app.layers, {
      title: t('choose_month'),
      options: months.map((each) => ({ value: each.getTime(), label: monthLabel(each) })),
      selected: startOfMonth(this.month).getTime(),
    });
    if (month) await this.showMonth(new Date(month));
  }

  get title(): string {
    return monthLabel(this.month);
  }

  get days(): readonly EmployeeAttendance[] {
    return this.work.value?.ListAttendance ?? [];
  }

  dayOn(date: Date): EmployeeAttendance | undefined {
    // Where a date is listed twice, the later entry counts.
    return this.days.findLast((day) => isSameDate(day.Date, date));
  }

  /** The chosen day, or all of the month. */
  get shownDays(): readonly EmployeeAttendance[] {
    return this.chosen ? [this.dayOn(this.chosen) ?? { Date: this.chosen }] : this.days;
  }

  /** A second tap on a day shows the whole month again. */
  chooseDay(date: Date) {
    // Has to come before `chosen` is set: `showMonth` clears it at once, before its loading ends,
    // and would otherwise wipe out the new choice.
    if (monthsApart(this.month, date) !== 0) void this.showMonth(date);
    this.chosen = isSameDate(date, this.chosen) ? undefined : date;
  }
}

/**
 * On 28 December any day of December gives the 28th, while any day of November gives 30 November.
 */
function lastDayOf(month: Date): Date {
  const today = dateOnly(new Date());
  return monthsApart(month, today) === 0 ? today : endOfMonth(month);
}

function monthLabel(month: Date): string {
  return `${t('month')} ${formatDate(month, 'MM/yyyy')}`;
}
