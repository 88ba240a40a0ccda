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
import { logMeasurements } from '../log-measurements';
import type { MeasurementComparison, MeasurementPeriod, StudentMeasurement } from '../records';
import { fetchComparison, fetchGrowthChart, fetchWeightForHeight } from '../requests';
import { openEditForm } from './open-edit-form';

export interface ResultArgs {
  argumentPeriod: MeasurementPeriod;
  argumentStudent: StudentMeasurement;
  /** Through whom the page steps. */
  argumentStudentList: readonly StudentMeasurement[];
}

/** What a child measures in a period, how that has changed, and whether it is normal. */
export class ChildResult {
  index: number;
  readonly result: Loader<StudentMeasurement, MeasurementComparison>;
  readonly charts: Readonly<Record<ChartKind, Loader<StudentMeasurement, GrowthChart>>>;

  constructor(
    readonly app: App,
    readonly args: ResultArgs,
  ) {
    const { argumentStudent, argumentStudentList: children } = args;
    const isFirst = ({ studentId }: StudentMeasurement) => studentId === argumentStudent.studentId;
    this.index = Math.max(children.findIndex(isFirst), 0);
    this.result = new Loader((child, signal) => fetchComparison(app.service, child, signal));
    const chart = (kind: ChartKind) =>
      new Loader((child: StudentMeasurement, signal: AbortSignal) =>
        this.readChart(kind, child, signal),
      );
    this.charts = {
      ...{ height: chart('height'), weight: chart('weight') },
      ...{ bmi: chart('bmi'), weightForHeight: chart('weightForHeight') },
    };
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logMeasurements(this.app, 'Xem chi tiết bé');
    return this.refresh();
  }

  async refresh() {
    const { child } = this;
    await this.result.load(child);
    if (child !== this.child || !this.isMeasured) return;
    await Promise.all(this.shownCharts.map((kind) => this.charts[kind].load(child)));
  }

  get child(): StudentMeasurement {
    return this.args.argumentStudentList[this.index] ?? this.args.argumentStudent;
  }

  get isMeasured(): boolean {
    const { Height, Weight } = this.result.value ?? {};
    return !!Height && !!Weight;
  }

  /** At the time of the period. */
  get age(): number {
    const { MeasurementDate, MeasurementMonth, MeasurementYear } = this.args.argumentPeriod;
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

  /** Past the last child comes the first. */
  step(by: 1 | -1) {
    const { length } = this.args.argumentStudentList;
    this.index = (this.index + by + length) % length;
    // Nothing of one child may show under the next one's name.
    for (const chart of Object.values(this.charts)) chart.clear();
    return this.refresh();
  }

  /** For correcting what the service has now, which may be newer than the list. */
  valuesToEdit(): ChildValues {
    const { app, child, result } = this;
    const { Height: height, Weight: weight } = result.value ?? {};
    const values = valuesTyped(app, 'form', { ...child, height, weight });
    // An older value that could not be saved in the list must not come after this one.
    values.onSaved = () => valuesTyped(app, 'list', child).forget();
    return values;
  }

  async edit() {
    if (await openEditForm(this.app, this.valuesToEdit())) await this.refresh();
  }

  private async readChart(
    kind: ChartKind,
    child: StudentMeasurement,
    signal: AbortSignal,
  ): Promise<GrowthChart> {
    const { service } = this.app;
    const { type } = chartPlans[kind];
    if (type === undefined) {
      const { Height: height, Weight: weight } = this.result.value ?? {};
      const standard = await fetchWeightForHeight(service, child, signal);
      return growthChart(kind, standard, [{ age: this.age, height, weight }]);
    }
    const { StandardEntities = [], MeasurementDetails = [] } = await fetchGrowthChart(
      service,
      child,
      type,
      signal,
    );
    const now = new Date();
    const measured = MeasurementDetails.map((one) => {
      const { MeasurementYear = now.getFullYear(), MeasurementMonth = now.getMonth() + 1 } = one;
      return {
        age: ageInMonths(child.dateOfBirth, MeasurementYear, MeasurementMonth),
        ...{ height: one.Height, weight: one.Weight, bmi: one.BMI },
      };
    });
    return growthChart(kind, StandardEntities, measured);
  }
}
