import { compareStructural, makeAutoObservable, reaction } from 'mobx';
import type { App } from '#app.ts';
import type { Topic } from '#state/changes.ts';
import { formatDate, isSameDate } from '#text/dates.ts';
import { type DayFigures, dayFigures, type Figure, topicsOf } from './figures/day-figures';
import type { Scope } from './figures/requests';
import { missingFaces } from './figures/summaries';

/** Stands for the day of the last reminder when there was nothing to remind of. */
const NONE_MISSING = '';

export interface Shown {
  /** Absent for the whole school. */
  classroomId: string | undefined;
  figures: readonly Figure[];
}

/**
 * The figures of a class, or of the whole school, on one day. All are asked for at once and each
 * arrives on its own. They follow the class, and what the page shows of them.
 */
export class Dashboard {
  day = new Date();
  readonly figures: DayFigures;
  #dayChosenOn = new Date();
  #stopFollowing = () => {};

  constructor(
    private readonly app: App,
    private readonly shown: () => Shown,
  ) {
    this.figures = dayFigures(app.service);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    const options = { equals: compareStructural, fireImmediately: true };
    this.#stopFollowing = reaction(this.shown, this.follow, options);
  }

  dispose() {
    this.#stopFollowing();
  }

  shows(figure: Figure): boolean {
    return this.shown().figures.includes(figure);
  }

  pickDay() {
    const { session } = this.app;
    // Who works on a weekend still finds back to today.
    const isClosed = (day: Date) => session.isWeekend(day) && !isSameDate(day, new Date());
    const pick = async () => {
      const { pickSchoolDay } = await import('#shell/pick-school-day.ts');
      const day = await pickSchoolDay(this.app, this.day, isClosed);
      if (day) void this.chooseDay(day);
    };
    return this.app.task(pick, { key: 'homeDay' });
  }

  chooseDay(day: Date) {
    this.day = day;
    this.#dayChosenOn = new Date();
    return this.load();
  }

  /**
   * Reads again: all figures, or those that a change has touched. On the next morning, the day that
   * was chosen is over too.
   */
  refresh(changed?: readonly Topic[]) {
    const now = new Date();
    return isSameDate(this.#dayChosenOn, now) ? this.load(changed) : this.chooseDay(now);
  }

  /** What could not be read, or not anew. */
  get unread(): Figure[] {
    return this.shown().figures.filter((name) => this.figures[name].failed);
  }

  /** What failed together comes back together. */
  retry() {
    for (const name of this.unread) void this.figures[name].refresh();
  }

  private follow(now: Shown, before?: Shown) {
    if (before?.classroomId !== now.classroomId) this.figures.faceSetup.clear();
    // A sign-out takes the class away before the page is gone.
    if (!this.app.session.isLoggedIn) return;
    // The tile that counts them may stay.
    for (const name of before?.figures ?? []) {
      if (!now.figures.includes(name)) this.figures[name].clear();
    }
    void this.load();
  }

  private async load(changed?: readonly Topic[]) {
    const { classroomId, figures: shown } = this.shown();
    const isTouched = (name: Figure) => topicsOf[name].some((topic) => changed?.includes(topic));
    // A child's new picture may stand beside any of them.
    const figures = changed && !changed.includes('children') ? shown.filter(isTouched) : shown;
    const scope = { schoolId: this.app.session.tenantId, classroomId, day: this.day };
    await Promise.all(
      figures.map((name) =>
        name === 'faceSetup' ? this.remindOfFaces(scope) : this.figures[name].load(scope),
      ),
    );
  }

  /** Whether the reminder of missing faces keeps its place free until it is known. */
  get mayRemind(): boolean {
    const { loading, value } = this.figures.faceSetup;
    return loading && !value && this.app.storage.read('cacheIsShowOneTimePerDay') !== NONE_MISSING;
  }

  /**
   * Once a day, and again after another class was chosen, which removes the mark. While it shows,
   * it follows what is done about it.
   */
  private async remindOfFaces(scope: Scope) {
    const { storage } = this.app;
    const { faceSetup } = this.figures;
    const today = formatDate(new Date(), 'd/M/yyyy');
    if (storage.read('cacheIsShowOneTimePerDay') === today && !faceSetup.value) return;
    await faceSetup.load(scope);
    if (!faceSetup.value) return;
    const mark = missingFaces(faceSetup.value) ? today : NONE_MISSING;
    storage.write('cacheIsShowOneTimePerDay', mark);
  }
}
