/*
 * Holds the state behind the roll of one meal: the chosen class and meal, the filter, the search
 * and the folded groups, from which the lines of the list are derived. The children come through a
 * loader, while the status of each is asked from the marks shared across rolls, so a tap shows
 * before the service is read again. Requests are built from the current fields, so choosing a
 * class or meal sets its field first and refreshes after.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import type { Classroom } from '#session/records.ts';
import { Loader } from '#state/loader.ts';
import type { AsRead } from '#state/own-writes.ts';
import { nameMatches } from '#text/names.ts';
import { type TextKey, t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import type { Tone } from '#ui/tone.ts';
import { areas } from '../areas';
import { chooseMeal } from '../choose-meal';
import { type DayMeal, type MealLedgerEntry, MealStatus } from '../records';
import type { ClassMeal } from '../requests';
import type { MealStudentInfoArgs } from '../routes';
import { type MealMarks, mealMarks } from './meal-marks';

interface RollGroup {
  title: TextKey;
  tone: Tone;
  holds: (attendance: number | undefined) => boolean;
}

const { attended, goneHome, absent, absentNoPermission } = AttendanceStatus;
/**
 * A child that has gone home was here for the day, so it stays in the group of those present.
 */
const isHere = (status: number | undefined) => status === attended || status === goneHome;
const isAway = (status: number | undefined) => status === absent || status === absentNoPermission;

/**
 * The three tests exclude one another and leave no attendance out, so a child stands in exactly
 * one group. An undefined attendance fails both `isHere` and `isAway` and lands in the middle one.
 */
const groups: readonly RollGroup[] = [
  { title: 'in_school', tone: 'present', holds: isHere },
  { title: 'not_attend', tone: 'waiting', holds: (status) => !isHere(status) && !isAway(status) },
  { title: 'absent_2', tone: 'no-leave', holds: isAway },
];

export type RollLine = { group: RollGroup; count: number; open: boolean } | MealLedgerEntry;

type RollFilter = 'all' | MealStatus;

/** Who of a class has eaten at one meal. */
export class MealRoll {
  classroom: Classroom;
  meal: DayMeal;
  filter: RollFilter = 'all';
  search: string | undefined;
  private folded: readonly RollGroup[] = [];
  readonly loaded: Loader<ClassMeal, AsRead<MealLedgerEntry[]>>;
  readonly #marks: MealMarks;
  /** Marked since the list was last filtered: they stay in their places. */
  private stays: readonly string[] = [];

  constructor(
    readonly app: App,
    readonly args: MealStudentInfoArgs,
  ) {
    this.classroom = args.classroom;
    this.meal = args.meal;
    this.#marks = mealMarks(app);
    this.loaded = new Loader(async (meal, signal) => {
      const children = await this.#marks.read(meal, signal);
      // Only once the answer has come: during the reading, and after one that failed, marked
      // children keep their places.
      this.settle();
      return children;
    });
    // With `deep: false` only the assignment of a field is observed, so `stays` and `folded` are
    // replaced by new arrays and not changed in place. It also leaves the group objects as they
    // are, which `fold` compares by identity.
    makeAutoObservable(this, { app: false, args: false }, { autoBind: true, deep: false });
  }

  start() {
    return this.refresh();
  }

  refresh() {
    return this.loaded.load(this.of);
  }

  private settle() {
    this.stays = [];
  }

  private get of(): ClassMeal {
    const { classroom, meal, args } = this;
    return { classroomId: classroom.ClassroomId ?? '', mealId: meal.mealId, date: args.date };
  }

  get children(): readonly MealLedgerEntry[] {
    return this.loaded.value?.value ?? [];
  }

  statusOf(child: MealLedgerEntry): MealStatus | undefined {
    // `writes` belongs to the reading the children came from; it lets the marks tell which of
    // their own writes are newer than that reading.
    return this.#marks.statusOf(this.of, child, this.loaded.value?.writes ?? 0);
  }

  /** Of the whole class, whatever is filtered. */
  get counts(): Record<RollFilter, number> {
    // Children without an answer count only under `all`. Of 20 children with 12 eaten and 5 not
    // eaten, 3 are in neither of the other two counts.
    const all = this.children.map((child) => this.statusOf(child));
    const count = (wanted: MealStatus) => all.filter((status) => status === wanted).length;
    const { hasEaten, notEaten } = MealStatus;
    return { all: all.length, [hasEaten]: count(hasEaten), [notEaten]: count(notEaten) };
  }

  get lines(): RollLine[] {
    // `stays` gets a child past the filter but not past the search. Under `notEaten`, a child now
    // marked as eaten remains in the list until the filter or search is set or a new reading
    // arrives.
    const shown = this.children.filter(
      (child) =>
        nameMatches(this.search ?? '', child.fullName, child.nickName) &&
        (this.filter === 'all' ||
          this.statusOf(child) === this.filter ||
          this.stays.includes(child.studentId)),
    );
    // A group gives its header even when it is folded or empty, and the count is of the children
    // that pass search and filter, not of the whole class.
    return groups.flatMap((group) => {
      const children = shown.filter(({ attendance }) => group.holds(attendance));
      const open = !this.folded.includes(group);
      return [{ group, count: children.length, open }, ...(open ? children : [])];
    });
  }

  show(filter: RollFilter) {
    this.filter = filter;
    this.regroup();
  }

  find(text?: string) {
    this.search = text;
    this.regroup();
  }

  /**
   * An open search is ended first and the answer is false; asked again, it is true. Only undefined
   * means that no search is open, so a search field without text still has to be ended.
   */
  mayClose() {
    if (this.search === undefined) return true;
    this.find();
    return false;
  }

  /** What is looked for shows, also in a group that was folded before. */
  private regroup() {
    this.folded = [];
    this.settle();
  }

  fold(group: RollGroup) {
    const { folded } = this;
    this.folded = folded.includes(group)
      ? folded.filter((other) => other !== group)
      : [...folded, group];
  }

  async mark(child: MealLedgerEntry, status: MealStatus): Promise<void> {
    // Noted before the status changes, or the child would drop out of a filtered list at the
    // moment it is tapped.
    this.stays = [...this.stays, child.studentId];
    // The child goes along with the status shown now, not the one it was read with. The write
    // compares this with what the service holds, to tell a colleague's mark from one that was
    // known here.
    await this.#marks.mark(this.of, { ...child, status: this.statusOf(child) }, status);
  }

  async chooseMeal(): Promise<void> {
    const meal = await chooseMeal(this.app.layers, this.args.meals, this.meal);
    if (!meal) return;
    this.meal = meal;
    await this.refresh();
  }

  get mayChooseClass(): boolean {
    return !!areas[this.app.area].ofSchool;
  }

  async chooseClass(): Promise<void> {
    const { app, args, classroom: selected } = this;
    const classroom = await pickClass(app, {
      title: t('Chọn phạm vi chấm ăn'),
      classes: () => app.session.schoolClasses(),
      selected,
    });
    if (!classroom) return;
    this.classroom = classroom;
    // The opener is told before the refresh, so it learns of the new class even if the reading
    // fails.
    args.onClass(classroom);
    await this.refresh();
  }
}
