import { isSameMonth } from 'date-fns';
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { formatDate, isSameDate, readServerTime } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickDay } from '#ui/dates/pick-day.tsx';
import { pickMonth } from '#ui/dates/pick-month.tsx';
import { logMeasurements } from '../log-measurements';
import type { MeasurementPeriod } from '../records';
import { createPeriod, fetchPeriods } from '../requests';

/** The month for which a class is to be measured, and the day on which it is. */
export class NewPeriod {
  month = new Date();
  day = new Date();

  constructor(
    private readonly app: App,
    private readonly classroomId: string,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async pickMonth() {
    const title = t('measurement_choose_period_time');
    const month = await pickMonth(this.app.layers, this.month, title);
    if (month) this.setMonth(month);
  }

  /** The day follows into another month. */
  setMonth(month: Date) {
    this.month = month;
    if (!isSameMonth(month, this.day)) this.day = month;
  }

  async pickDay() {
    const day = await pickDay(this.app.layers, { value: this.day });
    if (day) this.setDay(day);
  }

  setDay(day: Date) {
    this.day = day;
  }

  create(): Promise<MeasurementPeriod[] | undefined> {
    const { app, classroomId, month, day } = this;
    logMeasurements(app, 'Thêm');
    const { service } = app;
    /** One for the same day in which nobody is measured yet is as good as new. */
    const find = async () => {
      const { data = [] } = await fetchPeriods(service, { classroomId, skip: 0, take: 20 });
      const found = data.find(
        ({ MeasurementDate, MeasurementMonth, NumStudentMeasure }) =>
          isSameDate(readServerTime(MeasurementDate), day) &&
          MeasurementMonth === month.getMonth() + 1 &&
          !NumStudentMeasure,
      );
      return found && [found];
    };
    const create = (entry: Entry) => createPeriod(service, { classroomId, month, day }, entry);
    // The sheet may have been closed since the first try.
    const { attempt } = app.drafts.at(`new measurement period ${classroomId}`);
    const content = [formatDate(month), formatDate(day)];
    return app.task(() => attempt.add(content, create, find), { changes: ['measurements'] });
  }
}
