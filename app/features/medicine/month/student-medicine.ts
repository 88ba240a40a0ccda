import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import type { AsRead } from '#state/own-writes.ts';
import { coversDay, dateOnly, isSameDate, startOfMonth } from '#text/dates.ts';
import { calendarWindow, monthsApart } from '#ui/dates/months.ts';
import { receiveRequest } from '../actions';
import type { MedicineRequest, StudentMedicineMonth } from '../records';
import { fetchMedicineMonth } from '../requests';
import { medicineResults, recount } from '../results';

/** A child's medicine of a month, or of one day of it; for the profile and a page of its own. */
export class StudentMedicine {
  student: StudentSummary;
  month: Date;
  /** The first and the last day that the calendar goes to. */
  readonly reach: { min: Date; max: Date };
  /** Narrows the requests to this day. */
  day: Date | undefined = undefined;
  readonly loaded: Loader<{ studentId: string; month: Date }, AsRead<StudentMedicineMonth>>;

  constructor(
    readonly app: App,
    { student, month = new Date() }: { student: StudentSummary; month?: Date },
  ) {
    this.student = student;
    this.month = startOfMonth(month);
    this.reach = calendarWindow(month);
    this.loaded = new Loader((query, signal) =>
      medicineResults(app).reading(fetchMedicineMonth(app.service, query, signal)),
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** Turns to the month, unless it is here or on its way. */
  async need(month: Date): Promise<void> {
    if (monthsApart(this.month, month) !== 0) await this.showMonth(month);
    else if (!this.loaded.value && !this.loaded.loading) await this.load();
  }

  async load(): Promise<void> {
    const { student, month } = this;
    if (student.studentId) await this.loaded.load({ studentId: student.studentId, month });
  }

  /** Another child or month. What showed before is gone at once. */
  show({ student = this.student, month = this.month }: { student?: StudentSummary; month?: Date }) {
    this.student = student;
    this.month = startOfMonth(month);
    this.day = undefined;
    return this.load();
  }

  showMonth(month: Date) {
    return this.show({ month });
  }

  chooseDay(day: Date | undefined) {
    this.day = day && dateOnly(day);
  }

  get summary(): StudentMedicineMonth | undefined {
    if (!this.loaded.value) return undefined;
    const { value, writes } = this.loaded.value;
    const results = medicineResults(this.app);
    const doses = results.doses({ value: value.doses, writes });
    const requests = results.requests({ value: value.requests, writes });
    return { doses, requests, counts: recount(value, doses) };
  }

  /** Those that nobody has received yet come first. */
  get requests(): readonly MedicineRequest[] {
    const { day, dayOff, summary } = this;
    const isOn = ({ start, end, doses }: MedicineRequest, on: Date) =>
      dayOff
        ? doses.some((dose) => isSameDate(dose.day, on))
        : coversDay(start ?? on, end ?? on, on);
    const all = summary?.requests ?? [];
    return all
      .filter((request) => !day || isOn(request, day))
      .toSorted((a, b) => Number(a.isReceived) - Number(b.isReceived));
  }

  get dayOff(): string | undefined {
    return this.day && this.app.session.dayOffLabel(this.day);
  }

  async receive(request: MedicineRequest): Promise<void> {
    await receiveRequest(this.app, request);
    await this.load();
  }

  async open(argumentMedicine: MedicineRequest, argumentComment = false): Promise<void> {
    await this.app.navigator.open('/medicineDetail', { argumentMedicine, argumentComment });
  }
}
