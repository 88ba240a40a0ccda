/*
 * Ties together the two views of the medicine page, by day and by child, and the choice of class
 * and children that both obey. The day has its own model, which gets the shared choice and a way
 * to refresh everything after a write; the children of the month are loaded here. A new class, day
 * or month means reading from the service, while a chosen child merely narrows what is already
 * loaded. Which view shows is read from storage and not held in a field.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { Loader } from '#state/loader.ts';
import type { AsRead } from '#state/own-writes.ts';
import { startOfMonth } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickMonth } from '#ui/dates/pick-month.tsx';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { logMedicine } from '../actions';
import { areas } from '../areas';
import type { StudentMedicineStatusItem } from '../records';
import { fetchMedicineStudents } from '../requests';
import { medicineResults } from '../results';
import { Choice } from './choice';
import { DayRequests } from './day-requests';

/** How the page groups what parents have asked for; kept on the device. */
export const EMedicineGroupType = { byDate: 0, byStudent: 1 } as const;
export type EMedicineGroupType = (typeof EMedicineGroupType)[keyof typeof EMedicineGroupType];

/** The requests of a day, and beside them the children who have medicine in a month. */
export class MedicineLists {
  readonly choice: Choice;
  readonly day: DayRequests;
  /**
   * Kept at the first of the month, here and in `showMonth`; it is also the date sent when the
   * children are loaded.
   */
  month = startOfMonth(new Date());
  readonly students: Loader<
    { classroomId: string; date: Date },
    AsRead<StudentMedicineStatusItem[]>
  >;

  constructor(readonly app: App) {
    this.choice = new Choice(app);
    // The same choice object goes to the day, so one change narrows both views. The arrow function
    // lets a write in the day refresh the month as well.
    this.day = new DayRequests(app, this.choice, () => this.refresh());
    this.students = new Loader((query, signal) =>
      medicineResults(app).reading(fetchMedicineStudents(app.service, query, signal)),
    );
    // Comes after the fields are set, since it makes observable what the object has by then.
    // Binding lets the page pass methods such as `group` or `pickDay` without a wrapper.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logMedicine(this.app, 'Xem danh sách');
    return this.refresh();
  }

  async refresh(): Promise<void> {
    // Both views are read, also the one out of sight, because a recorded dose changes the rows of
    // the day and the figures of the month alike.
    await Promise.all([this.day.load(), this.loadStudents()]);
  }

  get area() {
    return areas[this.app.area];
  }

  get groupType(): EMedicineGroupType {
    const { byDate, byStudent } = EMedicineGroupType;
    // Whatever else is stored, or nothing at all, counts as by date.
    return this.app.storage.read('cacheMedicineGroupType') === byStudent ? byStudent : byDate;
  }

  /** A swipe from one to the other. */
  group(type: EMedicineGroupType) {
    this.app.storage.write('cacheMedicineGroupType', type);
    // A colleague may have given a dose meanwhile.
    if (type === EMedicineGroupType.byStudent) void this.loadStudents();
  }

  chooseGroup(type: EMedicineGroupType) {
    // A tap on the switch is logged here, while a swipe calls `group` directly and leaves no such
    // entry.
    if (type === EMedicineGroupType.byStudent) logMedicine(this.app, 'Xem theo học sinh');
    this.group(type);
  }

  async loadStudents(): Promise<void> {
    const { classroomId } = this.choice;
    // As with the day, no class means no request.
    if (classroomId) await this.students.load({ classroomId, date: this.month });
  }

  get shownStudents(): StudentMedicineStatusItem[] {
    const { value } = this.students;
    // Empty until the first load has brought a value. The kept results are laid over it for the
    // month that shows.
    const all = value ? medicineResults(this.app).students(value, this.month) : [];
    return all.filter((child) => this.choice.includes(child));
  }

  showDay(date: Date) {
    logMedicine(this.app, 'Lọc theo ngày');
    return this.day.show(date);
  }

  showMonth(month: Date) {
    logMedicine(this.app, 'Lọc theo ngày');
    this.month = startOfMonth(month);
    return this.loadStudents();
  }

  async pickDay(): Promise<void> {
    const date = await pickSchoolDay(this.app, this.day.date);
    // Closing the picker without a date changes nothing and logs nothing. The same holds for the
    // month below.
    if (date) await this.showDay(date);
  }

  async pickMonth(): Promise<void> {
    const month = await pickMonth(this.app.layers, this.month);
    if (month) await this.showMonth(month);
  }

  async chooseClass(): Promise<void> {
    const { app, choice } = this;
    const chosen = await pickClass(app, {
      title: t('choose_class'),
      // A function, so the classes are fetched when the picker asks for them.
      classes: () => app.session.schoolClassChoices(),
      selected: choice.classroom,
    });
    if (!chosen) return;
    logMedicine(app, 'Lọc theo lớp');
    // The class has to change before the refresh, because both loads take its id from the choice.
    // The filter goes back to all, so that a status picked for the old class hides nothing in the
    // new one.
    choice.chooseClass(chosen);
    this.day.filterBy(0);
    await this.refresh();
  }

  /** Narrows both views to a child, and to those chosen before. */
  async findChild(): Promise<void> {
    const { app, choice, day } = this;
    logMedicine(app, 'Tìm kiếm');
    const child = await app.navigator.open('/facility-management/medicineSearch', {
      argumentClassroom: choice.classroom,
    });
    if (!child) return;
    logMedicine(app, 'Lọc theo học sinh');
    // No reading follows: the rows and the children are filtered by the choice as they are
    // derived.
    choice.add(child);
    // What still waits for this child must not be out of sight.
    day.filterBy(0);
  }

  removeChild(child: StudentSummary) {
    this.choice.remove(child);
    // More children may show now, so the filter is cleared here too.
    this.day.filterBy(0);
  }

  async openStudent(argumentStudent: StudentSummary): Promise<void> {
    await this.app.navigator.open('/facility-management/medicineStudentDetail', {
      argumentStudent,
      argumentDate: this.month,
      argumentClassroom: this.choice.classroom,
    });
  }
}
