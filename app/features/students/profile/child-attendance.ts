import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { AttendanceStatus, type StudentMonthAttendance } from '#features/attendance/records.ts';
import { fetchProfileMonth } from '#features/attendance/requests.ts';
import type { DayRecord } from '#features/attendance/rows.ts';
import type { Classroom } from '#session/records.ts';
import { Loader } from '#state/loader.ts';
import { readServerTime } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { classOptions } from '#ui/lists/pick-class.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { areas } from '../areas';
import { fetchStudentClassrooms } from '../requests';

/** A child's month of attendance, where it is chosen in one of its classes. */
export class ChildAttendance {
  /** The classes to choose from; never read where there is no choice. */
  readonly classrooms: Loader<string, Classroom[]>;
  readonly days: Loader<{ month: Date; classroomId: string | undefined }, StudentMonthAttendance>;
  private month = new Date();
  private chosen: Classroom | undefined = undefined;

  constructor(
    private readonly app: App,
    private readonly studentId: string,
    private readonly ownClass: Classroom,
  ) {
    const { service } = app;
    this.classrooms = new Loader((id, signal) => fetchStudentClassrooms(service, id, signal));
    this.days = new Loader(({ month, classroomId }, signal) =>
      fetchProfileMonth(service, studentId, month, classroomId, signal),
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get choosesClass(): boolean {
    return areas[this.app.area].profile.attendanceOf === 'chosenClass';
  }

  /** Absent stands for all classes together. */
  get classroom(): Classroom | undefined {
    const { attendanceOf } = areas[this.app.area].profile;
    if (attendanceOf === 'ownClass') return this.ownClass;
    return this.chosen ?? this.classrooms.value?.[0];
  }

  get hasFailed(): boolean {
    return !!(this.classrooms.failed ?? this.days.failed);
  }

  async need(month: Date) {
    this.month = month;
    if (this.choosesClass) await this.classrooms.need(this.studentId);
    if (this.choosesClass && !this.classroom) return;
    // Another month may have been chosen meanwhile.
    await this.days.need({ month: this.month, classroomId: this.classroom?.ClassroomId });
  }

  async refresh() {
    await Promise.all([this.classrooms.refresh(), this.days.refresh()]);
    // Where the classes had failed, the month was never asked for.
    if (this.classrooms.value) await this.need(this.month);
  }

  async chooseClass() {
    const { app, classrooms, classroom } = this;
    const all = classrooms.value ?? [];
    const id = await chooseOption(app.layers, {
      title: t('choose_class'),
      options: classOptions(all),
      selected: classroom?.ClassroomId,
    });
    if (!id) return;
    this.chosen = all.find(({ ClassroomId }) => ClassroomId === id);
    await this.need(this.month);
  }

  get records(): DayRecord[] {
    return (this.days.value?.AttendanceDetails ?? []).flatMap((one) => {
      // A state that this app doesn't know counts as a day at school.
      const status = one.AttendanceStatus ?? AttendanceStatus.attended;
      const day = readServerTime(one.AttendanceDate);
      return day ? { day, status } : [];
    });
  }
}
