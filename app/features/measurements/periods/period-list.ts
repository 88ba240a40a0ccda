/*
 * Keeps the periods of one class, page by page, with the chosen filter and the service's counts.
 * Whatever changes the periods ends in `refresh`, which reads them again and brings the counts
 * along. Filtering happens here, on the rows loaded so far, so a filter can show nothing while
 * further pages still hold matches. Deleting reads first, to notice what others have changed
 * meanwhile.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken, ServiceError } from '#service/error.ts';
import { PagedList } from '#state/paged-list.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { logMeasurements } from '../log-measurements';
import type { MeasurementNotifyStats, MeasurementPeriod } from '../records';
import { deletePeriod, fetchPeriods } from '../requests';
import { openNewPeriod } from './new-period-sheet';

type PeriodFilter = 'all' | 'sent' | 'notSent';

/**
 * A period without `IsNotified` is shown under `all` only.
 */
const isShown: Record<PeriodFilter, (period: MeasurementPeriod) => boolean> = {
  all: () => true,
  sent: ({ IsNotified }) => IsNotified === 1,
  notSent: ({ IsNotified }) => IsNotified === 0,
};

/** The times at which the class was measured. */
export class PeriodList {
  readonly periods: PagedList<string, MeasurementPeriod>;
  stats: MeasurementNotifyStats = {};
  filter: PeriodFilter = 'all';
  readonly #classroomId: string | undefined;

  constructor(readonly app: App) {
    this.#classroomId = app.session.classroom.ClassroomId;
    this.periods = new PagedList<string, MeasurementPeriod>({
      key: periodKey,
      take: 20,
      read: async (classroomId, page, signal) => {
        const reply = await fetchPeriods(app.service, { classroomId, ...page }, signal);
        // The counts come with each page. A reply without them leaves the previous ones in place,
        // through the default value of `count`.
        this.count(reply.total?.[0]);
        return reply.data ?? [];
      },
    });
    // `autoBind` lets the page take the methods off the object and pass them as handlers. With
    // `deep: false` only assignments are noticed, so `stats` has to be replaced, not changed
    // within.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logMeasurements(this.app, 'Xem danh sách');
    return this.refresh();
  }

  async refresh() {
    if (this.#classroomId) await this.periods.load(this.#classroomId);
  }

  get hasClass(): boolean {
    return !!this.#classroomId;
  }

  get rows(): MeasurementPeriod[] {
    return this.periods.rows.filter(isShown[this.filter]);
  }

  show(filter: PeriodFilter) {
    this.filter = filter;
    return this.refresh();
  }

  open(measurementPeriod: MeasurementPeriod) {
    return this.app.navigator.open('/list-measurement-page', { measurementPeriod });
  }

  async create() {
    if (!this.#classroomId) return;
    // A cancelled sheet gives nothing, and the empty list then leaves `created` undefined.
    const [created] = (await openNewPeriod(this.app, this.#classroomId)) ?? [];
    if (!created) return;
    // Not awaited, so that the list is read again while the new period is already opening.
    void this.open(created);
    await this.refresh();
  }

  async chooseAction(period: MeasurementPeriod) {
    const action = await chooseOption(this.app.layers, {
      options: [
        { value: 'open', label: t('Xem'), icon: 'ic_measurement_show' },
        { value: 'delete', label: t('Xóa'), icon: 'ic_measurement_delete', final: true },
      ] as const,
    });
    if (action === 'open') await this.open(period);
    if (action === 'delete') await this.delete(period);
  }

  async delete(period: MeasurementPeriod) {
    const { app } = this;
    logMeasurements(app, 'Xóa');
    const readAgain = async () => {
      await this.refresh();
      // A failed read must not pass for a period that is gone, or `isGone` would report a success
      // that nobody has confirmed.
      if (this.periods.failed) throw new ServiceError('unreachable');
      return this.periods.rows.find((one) => periodKey(one) === periodKey(period));
    };
    const isGone = async () => !(await readAgain());
    // Gives true because the result of the task is tested below to tell success from failure.
    const write = () => deletePeriod(app.service, period).then(() => true);
    const work = async () => {
      // If the row showed 12 measured children and the service now says 13, the deletion stops
      // here.
      const { NumStudentMeasure: now = 0 } = (await readAgain()) ?? period;
      // With the period would go what a colleague has measured since.
      if (now !== (period.NumStudentMeasure ?? 0)) throw new Overtaken();
      return surely(write, isGone);
    };
    // After a failure the row stays and no success is shown.
    if (!(await app.task(work, { changes: ['measurements'] }))) return;
    app.toasts.show('success', t('delete_measure_period_success'));
    this.periods.remove(periodKey(period));
    await this.refresh();
  }

  private count(stats = this.stats) {
    this.stats = stats;
  }
}

export function periodKey({ MeasurementPeriodId = '' }: MeasurementPeriod): string {
  return MeasurementPeriodId;
}
