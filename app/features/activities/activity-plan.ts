/*
 * Holds the chosen day and class, and loads what that class does then. Changes of either one go
 * through load, which asks the service or, when the plan is closed, clears the list. The area's
 * flags decide whether days off are asked for, neighbours joined, classes offered and the opening
 * logged.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Classroom } from '#session/records.ts';
import { chooseOwnClass } from '#shell/choose-own-class.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { Loader } from '#state/loader.ts';
import { addDays, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { areas } from './areas';
import { type Activity, hasContent, joinNeighbours } from './records';
import { type ClassDay, fetchActivities } from './requests';

export interface PlanArgs {
  argumentDate?: Date;
}

/** What a class does on a day. */
export class ActivityPlan {
  date: Date;
  classroom: Classroom;
  readonly activities: Loader<ClassDay, Activity[]>;

  constructor(
    readonly app: App,
    { argumentDate = new Date() }: PlanArgs,
  ) {
    this.date = argumentDate;
    this.classroom = app.session.classroom;
    this.activities = new Loader(async (of, signal) => {
      // Empty activities go before neighbours are joined, so one that stood between two of the
      // same name no longer keeps them apart.
      const all = (await fetchActivities(app.service, of, signal)).filter(hasContent);
      return this.area.joinsNeighbours ? joinNeighbours(all) : all;
    });
    // With autoBind the page can hand over show or chooseDay as bare callbacks. Dates and records
    // are held by reference, so a change must assign a new one.
    makeAutoObservable(this, { app: false }, { autoBind: true, deep: false });
  }

  get area() {
    return areas[this.app.area];
  }

  start() {
    if (this.area.logsOpening) this.#log('Xem');
    return this.load();
  }

  refresh() {
    return this.load();
  }

  private async load(): Promise<void> {
    // Clearing takes away the former day's list, which would otherwise stand under the new date.
    if (this.closed) return this.activities.clear();
    const { classroom, date } = this;
    await this.activities.load({ classroomId: classroom.ClassroomId, date });
  }

  get dayOff(): string | undefined {
    return this.app.session.dayOffLabel(this.date);
  }

  /** Why nothing is asked for. */
  get closed(): string | undefined {
    // A missing class closes the plan in every area, also where days off are asked for.
    if (!this.classroom.ClassroomId) return t('Giáo viên chưa được phân công giảng dạy');
    return this.area.asksOnDaysOff ? undefined : this.dayOff;
  }

  get isToday(): boolean {
    return isSameDate(this.date, new Date());
  }

  show(date: Date) {
    // Steps and picked days come through here too, so they are logged alike.
    this.#log('Lọc theo tháng');
    this.date = date;
    return this.load();
  }

  step(days: number) {
    return this.show(addDays(this.date, days));
  }

  async chooseDay(): Promise<void> {
    const date = await pickSchoolDay(this.app, this.date);
    if (date) await this.show(date);
  }

  get mayChooseClass(): boolean {
    return !!this.area.choosesClass && this.app.session.classes.length > 1;
  }

  async chooseClass(): Promise<void> {
    const chosen = await chooseOwnClass(this.app, this.classroom);
    if (!chosen) return;
    this.classroom = chosen;
    await this.load();
  }

  #log(action: string) {
    this.app.analytics.log('Nuôi dạy trẻ', 'Lịch hoạt động', action);
  }
}
