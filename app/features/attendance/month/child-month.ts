import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { calendarWindow } from '#ui/dates/months.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openAbsence } from '../absence/absence-sheet';
import { optionsOf } from '../control-looks';
import { arrivesOn } from '../controls';
import { AttendanceStatus } from '../records';
import { fetchStudentDays, fetchStudentMonth, type MonthQuery, remindTeachers } from '../requests';
import type { MonthAttendanceArgs } from '../routes';
import {
  type DayRecord,
  isAbsent,
  type PeriodAttendanceRow,
  type StudentAttendanceRow,
} from '../rows';
import { logAttendance } from '../status-changes';
import { confirmMakeUp } from './confirm-make-up';
import { openDayDetail } from './day-detail';

/** A child's month: its figures, its days, and those that are still to be marked. */
export class ChildMonth {
  child: PeriodAttendanceRow;
  /** The month that she has turned to. */
  private turnedTo: Date | undefined = undefined;
  /** The first and the last day that the calendar goes to. */
  readonly reach: { min: Date; max: Date };
  readonly period: Loader<MonthQuery & { studentId: string }, PeriodAttendanceRow>;
  private reminded: string | undefined = undefined;
  /** For a child whose class nobody has told yet. */
  readonly #ownClassId: string | undefined;

  constructor(
    readonly app: App,
    private readonly args: MonthAttendanceArgs,
  ) {
    this.child = args.student;
    this.#ownClassId = app.session.classroom.ClassroomId;
    this.reach = calendarWindow(args.date);
    this.period = new Loader((query, signal) => fetchStudentMonth(app.service, query, signal));
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logAttendance(this.app, 'Xem theo học sinh');
    return this.load();
  }

  refresh() {
    return this.load();
  }

  async load(): Promise<void> {
    const { child, month } = this;
    // Where its days are marked, which is not always the class that is chosen for the app.
    const classroomId = child.classroomId ?? this.#ownClassId;
    if (classroomId) await this.period.load({ studentId: child.studentId, classroomId, month });
    // A notification may tell no more than which child it is about.
    const { value } = this.period;
    this.child = {
      ...this.child,
      fullName: this.child.fullName || value?.fullName,
      nickName: this.child.nickName || value?.nickName,
      avatarUrl: this.child.avatarUrl || value?.avatarUrl,
      classroomId: this.child.classroomId || value?.classroomId,
      className: this.child.className || value?.className,
    };
  }

  get title(): string {
    return formatNameWithDetail(this.child.fullName, this.child.nickName);
  }

  /** True once this child's teachers have been asked to make up for this month. */
  get wasReminded(): boolean {
    return this.reminded === this.#subject;
  }

  /** A week may lie in two months: the page begins with the days that were missed. */
  get month(): Date {
    return this.turnedTo ?? this.child.notCheckInDates[0] ?? this.args.date;
  }

  showMonth(month: Date) {
    this.turnedTo = month;
    return this.load();
  }

  /** Opened from a notification, the page knows of no other child. */
  get choosesChild(): boolean {
    return !!this.args.pickChild;
  }

  async chooseChild(): Promise<void> {
    const child = await this.args.pickChild?.(this.child);
    if (!child) return;
    this.child = child;
    await this.load();
  }

  /** Records that the child was at school on a day that says otherwise, or nothing. */
  async makeUp(day: Date, recorded = this.unmarked): Promise<void> {
    await confirmMakeUp(this.app, recorded, day);
    // Also after a failure: the service may have recorded it all the same.
    await this.load();
  }

  /** Records an absence, or changes what is recorded for that day. */
  async recordAbsence(day: Date, recorded?: StudentAttendanceRow): Promise<void> {
    const child = recorded ?? this.unmarked;
    await openAbsence(this.app, { child, date: day, editing: !!recorded, inMonth: true });
    await this.load();
  }

  /** Shows what was recorded on a day; from there it can be changed. */
  async openDay({ day }: DayRecord): Promise<void> {
    const { app, child } = this;
    const { views } = app.changes;
    const [row] = (await app.task(() => fetchStudentDays(app, [child], day))) ?? [];
    // On a slow line one may have gone back: it would open over another page.
    if (!row || views !== app.changes.views) return;
    if (!(await openDayDetail(app.layers, row, day))) return;
    if (!isAbsent(row.status)) return this.recordAbsence(day, row);
    // A notification also opens this page in the classic area, whose own menu can't change a month.
    const options = optionsOf('newer', [{ action: 'editAbsence' }, { action: 'arrive' }]);
    const action = arrivesOn(app, day)
      ? await chooseOption(app.layers, { options })
      : 'editAbsence';
    if (action === 'arrive') return this.makeUp(day, row);
    if (!action) return;
    logAttendance(app, 'Sửa thông tin nghỉ');
    await this.recordAbsence(day, row);
  }

  async remindTeachers(): Promise<void> {
    const { app, child, month } = this;
    const subject = this.#subject;
    const count = this.period.value?.numNotCheckIn ?? 0;
    const question = {
      title: t('sent_notification'),
      message: 'Cô xác nhận gửi thông báo đến Giáo viên để nhắc nhở thực hiện điểm danh bù?',
      yes: t('Gửi'),
      no: t('Hủy'),
    };
    if (!(await confirm(app.layers, question))) return;
    await app.task(async () => {
      // The reports know it in this spelling.
      logAttendance(app, 'Nhắc diểm danh bù');
      const { attempt } = app.drafts.at(`reminder of ${subject}`);
      await attempt.add([count], ({ name }) =>
        remindTeachers(app.service, child, { month, count, name }),
      );
      this.reminded = subject;
    });
  }

  /** The child on a day that nobody has marked. */
  private get unmarked(): StudentAttendanceRow {
    return { ...this.child, status: AttendanceStatus.notAttend };
  }

  get #subject(): string {
    return `${this.child.studentId} ${formatDate(this.month, 'MM/yyyy')}`;
  }
}
