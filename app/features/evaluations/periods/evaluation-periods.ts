/*
 * Holds the state behind the list of evaluation periods: the class being looked at, the loader
 * with its periods, and the look that the route stands for. A choice of class replaces classroom
 * and loads again, and the page follows through MobX. The session is read for the first class but
 * not written, so a choice ends with this controller.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { pickOwnClass } from '#shell/choose-own-class.ts';
import { Loader } from '#state/loader.ts';
import { type EvaluationLook, type Look, looks } from '../looks';
import type { Evaluation } from '../records';
import { fetchEvaluations } from '../requests';

interface Kind {
  look: Look;
  /** Whoever has several classes can choose one, for this page alone. */
  choosesClass?: true;
}

const kinds = {
  '/monthAcademicAssessment': { look: 'classic' },
  '/monthAcademicAssessmentClone': { look: 'classic', choosesClass: true },
  '/teacher-new/monthAcademicAssessment': { look: 'newer' },
} as const satisfies Record<string, Kind>;
export type PeriodsRoute = keyof typeof kinds;

/** The periods in which a class is evaluated. */
export class EvaluationPeriods {
  readonly periods: Loader<string, Evaluation[]>;
  private readonly kind: Kind;
  classroom: Classroom;

  constructor(
    readonly app: App,
    route: PeriodsRoute,
  ) {
    this.kind = kinds[route];
    this.classroom = app.session.classroom;
    // An empty id stands for having no class and gives an empty list without a request.
    this.periods = new Loader(async (classroomId, signal) =>
      classroomId ? fetchEvaluations(app.service, classroomId, signal) : [],
    );
    // Runs last, because MobX takes up the fields that exist by then. Binding lets the page pass
    // chooseClass and open as bare callbacks.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.app.analytics.log('Nuôi dạy trẻ', 'Đánh giá', 'Xem danh sách');
    return this.refresh();
  }

  refresh() {
    return this.periods.load(this.classroom.ClassroomId ?? '');
  }

  get look(): EvaluationLook {
    return looks[this.kind.look];
  }

  /** Periods of many classes have the same names. */
  get isWholeSchool(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  get choosesClass(): boolean {
    return !!this.kind.choosesClass && this.app.session.classes.length > 1;
  }

  async chooseClass() {
    const chosen = await pickOwnClass(this.app, this.classroom);
    if (chosen) this.show(chosen);
  }

  private show(classroom: Classroom) {
    // Set before refreshing, because refresh takes the id from this field.
    this.classroom = classroom;
    void this.refresh();
  }

  open(evaluation: Evaluation) {
    const { app, look, isWholeSchool: showsClass } = this;
    void app.navigator.open(look.routes.class, { evaluation, showsClass });
  }
}
