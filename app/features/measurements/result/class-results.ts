/*
 * Steps through the children of one period and keeps a `ChildResult` for the one that shows.
 * `start` logs the visit and opens the chosen child; until then there may be no current one, and
 * `refresh` does nothing.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Steps } from '#state/steps.ts';
import { logMeasurements } from '../log-measurements';
import type { MeasurementPeriod, StudentMeasurement } from '../records';
import { ChildResult } from './child-result';

export interface ResultArgs {
  argumentPeriod: MeasurementPeriod;
  /** One of the list. */
  argumentStudent: StudentMeasurement;
  /** Through whom the page steps. */
  argumentStudentList: readonly StudentMeasurement[];
}

/** The results of a period, one child after the other. */
export class ClassResults {
  readonly steps: Steps<StudentMeasurement, ChildResult>;

  constructor(
    readonly app: App,
    private readonly args: ResultArgs,
  ) {
    const { argumentPeriod, argumentStudentList } = args;
    this.steps = new Steps(
      argumentStudentList,
      (child) => new ChildResult(app, argumentPeriod, child),
    );
    // `autoBind` lets methods be handed on without their object; `deep: false` keeps MobX from
    // converting the records inside.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logMeasurements(this.app, 'Xem chi tiết bé');
    this.steps.open(this.args.argumentStudent);
  }

  refresh() {
    return this.steps.current?.refresh();
  }
}
