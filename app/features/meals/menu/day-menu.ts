/*
 * Holds what a menu page shows for one class on one day. Class and date together make `of`, by
 * which the menu is loaded and the note picked. Choosing another day or class first sends off the
 * note that shows, then changes `of`, and the menu is read again: directly for a day, through a
 * reaction for a class. Whoever makes one calls `start`, and `dispose` at the end, which stops the
 * watches and saves the note.
 */
import { makeAutoObservable, reaction } from 'mobx';
import type { App } from '#app.ts';
import type { Classroom } from '#session/records.ts';
import { needSchoolClasses } from '#session/sync.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { Loader } from '#state/loader.ts';
import { addDays, formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { areas } from '../areas';
import { MealPhotos } from '../photos/meal-photos';
import type { DayMeal } from '../records';
import type { ClassDay, Menu } from '../requests';
import type { MenuArgs } from '../routes';
import { PortionNote } from './portion-note';

/** What a class eats on a day. */
export class DayMenu {
  date: Date;
  /** A teacher's own class, or the first of the school, which may still have to be read. */
  readonly first: Loader<'', Classroom>;
  /**
   * Goes before `first`, so a later reading of the classes does not undo a choice.
   */
  private chosen: Classroom | undefined = undefined;
  readonly menu: Loader<ClassDay, Menu>;
  readonly photos: MealPhotos;
  /** By class and day: whoever comes back finds what is being saved. */
  readonly #notes = new Map<string, PortionNote>();
  note: PortionNote;
  readonly #endWatches: (() => void)[];

  constructor(
    readonly app: App,
    { argumentDate = new Date() }: MenuArgs,
  ) {
    this.date = argumentDate;
    const { service, session } = app;
    this.first = new Loader(async () => {
      await needSchoolClasses(service, session);
      return session.schoolClasses()[0] ?? {};
    });
    // Stays undefined as long as the classes of the school are unread; `refresh` then has them
    // loaded.
    this.first.value = this.area.ofSchool ? session.schoolClasses()[0] : session.classroom;
    this.menu = new Loader((of, signal) => this.area.fetchMenu(app.service, of, signal));
    this.photos = new MealPhotos(this);
    this.note = this.#noteOfDay();
    // Must come before the watches: `autoBind` is what lets `refresh` and `turnTo` be passed on as
    // bare functions.
    makeAutoObservable(this, { app: false }, { autoBind: true, deep: false });
    this.#endWatches = [
      app.events.on('hidden', () => this.note.save()),
      // The first one may come late, and the roll may choose another.
      reaction(() => this.of.classroomId, this.refresh),
    ];
  }

  get area() {
    return areas[this.app.area];
  }

  get classroom(): Classroom {
    return this.chosen ?? this.first.value ?? {};
  }

  get of(): ClassDay {
    return { classroomId: this.classroom.ClassroomId ?? '', date: this.date };
  }

  start() {
    if (this.area.ofSchool) this.#log('Thực đơn', 'Xem');
    return this.refresh();
  }

  async refresh(): Promise<void> {
    this.note = this.#noteOfDay();
    if (this.closed) return this.menu.clear();
    // Without a class only the classes are read. Once one arrives the id changes, and the reaction
    // calls this again.
    await (this.of.classroomId ? this.menu.load(this.of) : this.first.need(''));
  }

  dispose() {
    for (const end of this.#endWatches) end();
    void this.note.save();
  }

  /** Why nothing is asked for. */
  get closed(): string | undefined {
    // Read, but without an id, means that there is no class. While `first` is unread no reason is
    // given.
    if (this.first.value && !this.of.classroomId) {
      return this.area.ofSchool
        ? 'Trường chưa có lớp nào'
        : t('Giáo viên chưa được phân công giảng dạy');
    }
    return this.app.session.dayOffLabel(this.date);
  }

  get meals(): readonly DayMeal[] {
    const { meals = [] } = this.menu.value ?? {};
    // One dish at any meal keeps them all, also those without dishes.
    const hasDishes = meals.some(({ dishes }) => dishes.length > 0);
    return this.area.needsDishes && !hasDishes ? [] : meals;
  }

  /** What was typed for the day before is saved there. */
  private show(date: Date): Promise<void> {
    void this.note.save();
    this.date = date;
    return this.refresh();
  }

  private turnTo(classroom: Classroom) {
    // No refresh is needed here, as the new id sets off the reaction.
    void this.note.save();
    this.chosen = classroom;
  }

  #noteOfDay(): PortionNote {
    const { menu, of } = this;
    const key = `${of.classroomId} ${formatDate(of.date)}`;
    const known = this.#notes.get(key);
    if (known) return known;
    const note: PortionNote = new PortionNote(this.app, of, {
      // Notes of other days are kept and may still be saving, but only the one that shows may
      // touch the loaded menu.
      read: () => (this.note === note ? menu.value?.note : undefined),
      change: (text) => {
        if (this.note === note) menu.change((value) => ({ ...value, note: text }));
      },
    });
    this.#notes.set(key, note);
    return note;
  }

  step(days: number) {
    return this.show(addDays(this.date, days));
  }

  async chooseDay(): Promise<void> {
    const date = await pickSchoolDay(this.app, this.date);
    if (!date) return;
    this.#log(...this.area.dayLogged);
    await this.show(date);
  }

  async chooseClass(): Promise<void> {
    const { app, classroom: selected } = this;
    const classroom = await pickClass(app, {
      title: t('Chọn phạm vi chấm ăn'),
      classes: () => app.session.schoolClasses(),
      selected,
    });
    if (classroom) this.turnTo(classroom);
  }

  async openRoll(meal: DayMeal): Promise<void> {
    const { app, area, classroom, date, meals } = this;
    if (!area.roll) return;
    await app.navigator.open(area.roll, { classroom, date, meals, meal, onClass: this.turnTo });
  }

  #log(feature: string, action: string) {
    this.app.analytics.log('Nuôi dạy trẻ', feature, action);
  }
}
