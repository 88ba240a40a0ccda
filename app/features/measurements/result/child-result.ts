import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { readServerTime } from '#text/dates.ts';
import { type ChildValues, valuesTyped } from '../child-values';
import {
  ageInMonths,
  type ChartKind,
  chartPlans,
  chartsAt,
  type GrowthChart,
  growthChart,
  hasBmi,
} from '../growth/charts';
import type { MeasurementComparison, MeasurementPeriod, StudentMeasurement } from '../records';
import { fetchComparison, fetchGrowthChart, fetchWeightForHeight } from '../requests';
import { openEditForm } from './open-edit-form';

type ChartLoader = Loader<StudentMeasurement, GrowthChart>;

/** What a child measures in a period, how that has changed, and whether it is normal. */
export class ChildResult {
  readonly result: Loader<StudentMeasurement, MeasurementComparison>;
  readonly charts: Readonly<Record<ChartKind, ChartLoader>>;

  constructor(
    private readonly app: App,
    private readonly period: MeasurementPeriod,
    readonly child: StudentMeasurement,
  ) {
    this.result = new Loader((_, signal) => this.readResult(signal));
    const chart = (kind: ChartKind): ChartLoader =>
      new Loader((_, signal) => this.readChart(kind, signal));
    this.charts = {
      ...{ height: chart('height'), weight: chart('weight') },
      ...{ bmi: chart('bmi'), weightForHeight: chart('weightForHeight') },
    };
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  read() {
    if (!this.result.loading) void this.refresh();
  }

  refresh() {
    return this.result.load(this.child);
  }

  get isMeasured(): boolean {
    return isMeasured(this.result.value);
  }

  /** At the time of the period. */
  get age(): number {
    const { MeasurementDate, MeasurementMonth, MeasurementYear } = this.period;
    const now = new Date();
    const date =
      readServerTime(MeasurementDate) ??
      new Date(MeasurementYear ?? now.getFullYear(), (MeasurementMonth ?? now.getMonth() + 1) - 1);
    return ageInMonths(this.child.dateOfBirth, date.getFullYear(), date.getMonth() + 1);
  }

  get hasBmi(): boolean {
    return hasBmi(this.age);
  }

  get shownCharts(): ChartKind[] {
    return chartsAt(this.age);
  }

  /** For correcting what the service has now, which may be newer than the list. */
  valuesToEdit(): ChildValues {
    const { app, child, result } = this;
    const { Height: height, Weight: weight } = result.value ?? {};
    const values = valuesTyped(app, 'form', child);
    values.update({ ...child, height, weight });
    values.giveWay();
    // An older value that could not be saved in the list must not come after this one.
    values.onSaved = this.inList().forget;
    return values;
  }

  private inList(): ChildValues {
    return valuesTyped(this.app, 'list', this.child);
  }

  async edit() {
    if (await openEditForm(this.app, this.valuesToEdit())) await this.refresh();
  }

  /** The charts follow each reply, also that of another try. */
  private async readResult(signal: AbortSignal): Promise<MeasurementComparison> {
    // What was just typed in the list may still be on its way.
    await this.inList().saving;
    const result = await fetchComparison(this.app.service, this.child, signal);
    if (isMeasured(result)) {
      for (const kind of this.shownCharts) void this.charts[kind].load(this.child);
    }
    return result;
  }

  private async readChart(kind: ChartKind, signal: AbortSignal): Promise<GrowthChart> {
    const { app, child } = this;
    const { type } = chartPlans[kind];
    if (type === undefined) {
      const standard = await fetchWeightForHeight(app.service, child, signal);
      const { Height: height, Weight: weight } = this.result.value ?? {};
      return growthChart(kind, standard, [{ age: this.age, height, weight }], this.age);
    }
    const { StandardEntities = [], MeasurementDetails = [] } = await fetchGrowthChart(
      app.service,
      child,
      type,
      signal,
    );
    const now = new Date();
    const ageIn = ({
      MeasurementYear = now.getFullYear(),
      MeasurementMonth = now.getMonth() + 1,
    }: MeasurementPeriod) => ageInMonths(child.dateOfBirth, MeasurementYear, MeasurementMonth);
    const { Height, Weight } = this.result.value ?? {};
    const isOpened = (one: MeasurementComparison) =>
      Number(one.Height === Height && one.Weight === Weight);
    // Of two periods in one month, only their values tell which was opened: its point stands last.
    const inOrder = MeasurementDetails.toSorted((a, b) => isOpened(a) - isOpened(b));
    const measured = inOrder.map((one) => ({
      age: ageIn(one),
      ...{ height: one.Height, weight: one.Weight, bmi: one.BMI },
    }));
    // A class may be measured in the month after the one that its period is for.
    return growthChart(kind, StandardEntities, measured, ageIn(this.period));
  }
}

function isMeasured({ Height, Weight }: MeasurementComparison = {}): boolean {
  return !!Height && !!Weight;
}
