/*
 * Keeps the state behind the page of a day's requests for leave: the date, the class and the
 * loaded list, from which the rows are derived. Whatever changes the date or the class assigns it
 * first and then calls refresh, which loads for the values set at that moment. Refused requests
 * stay in the loaded list and are left out in one place, shown, on which count, waiting and lines
 * build.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { ChildAction } from '#features/attendance/controls.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { logLeaveRequest } from '#features/attendance/status-changes.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { Loader } from '#state/loader.ts';
import { dateOnly, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { answerRequest } from '../answer';
import { areas } from '../areas';
import { fetchLeaveRequests, type StudentLeaveRequest } from '../requests';

/**
 * Without a date it is today, without a class that of the session. Where the area chooses among
 * classes, the page begins with the whole school, even if a class is given.
 */
export interface LeaveDayArgs {
  classroomId?: string;
  argumentDate?: Date;
}

/**
 * A row of the page: the single one that holds all waiting requests, a heading with a day, or one
 * answered request.
 */
export type LeaveLine = 'waiting' | { sentOn: Date } | StudentLeaveRequest;

/** The requests for leave that cover a day, those that wait first. */
export class LeaveDay {
  date: Date;
  /** Whether those that wait show. */
  isOpen = true;
  classroom: Classroom;
  readonly requests: Loader<{ classroomId: string; date: Date }, StudentLeaveRequest[]>;

  constructor(
    readonly app: App,
    { classroomId, argumentDate = new Date() }: LeaveDayArgs,
  ) {
    this.date = argumentDate;
    const own = classroomId ? { ClassroomId: classroomId } : app.session.classroom;
    // The getter area reads app, which is set already, as parameter properties are assigned before
    // the body runs.
    this.classroom = this.area.choosesClass ? wholeSchool : own;
    this.requests = new Loader((day, signal) => fetchLeaveRequests(app.service, day, signal));
    // Comes after the assignments, so that the fields are there to be observed. Bound methods can
    // be handed to buttons as they are, and deep: false leaves the rows plain objects.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logLeaveRequest(this.app, 'Xem danh sách');
    return this.refresh();
  }

  async refresh(): Promise<void> {
    const { ClassroomId: classroomId } = this.classroom;
    // A member of staff without a class has nothing to load; the page shows an empty state then.
    if (classroomId) await this.requests.load({ classroomId, date: dateOnly(this.date) });
  }

  get area() {
    return areas[this.app.area];
  }

  get isWholeSchool(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  private get shown(): StudentLeaveRequest[] {
    // Until a first load has succeeded there is no value, which counts as an empty list.
    return (this.requests.value ?? []).filter(({ isRejected }) => !isRejected);
  }

  get count(): number {
    return this.shown.length;
  }

  get waiting(): StudentLeaveRequest[] {
    return this.shown.filter(({ status }) => status === AttendanceStatus.notAttend);
  }

  /** Those that wait stand beside one another, the others below the day on which they were sent. */
  get lines(): LeaveLine[] {
    const answered = this.shown.filter(({ status }) => status !== AttendanceStatus.notAttend);
    return [
      ...(this.waiting.length > 0 ? ['waiting' as const] : []),
      ...answered.flatMap((request, index) => {
        const { sendDate } = request;
        // A heading comes only where the day differs from that of the request before. Sent on 14,
        // 14 and 13 October, three requests give a heading, two requests, a heading and one
        // request. This relies on the order of the list: were the days mixed, one day could get
        // several headings.
        const isSameDay = isSameDate(sendDate, answered[index - 1]?.sendDate);
        return sendDate && !isSameDay ? [{ sentOn: sendDate }, request] : [request];
      }),
    ];
  }

  fold() {
    this.isOpen = !this.isOpen;
  }

  async answer(action: ChildAction, request: StudentLeaveRequest): Promise<void> {
    // After the pages for a photo or a face this is false whatever happened there, so only the
    // refresh at the end tells whether the request still waits.
    const isAnswered = await answerRequest(this.app, action, request, this.date);
    // It waits no more, also when the list can't be read again just now.
    const { studentLeaveRequestId: id } = request;
    const isOther = (one: StudentLeaveRequest) => one.studentLeaveRequestId !== id;
    if (isAnswered) this.requests.change((all) => all.filter(isOther));
    await this.refresh();
  }

  async pickDay(): Promise<void> {
    const { app } = this;
    const date = await pickSchoolDay(app, this.date, (day) => app.session.isWeekend(day));
    // Closing the picker without a choice leaves the day and the list as they are.
    if (!date) return;
    this.date = date;
    await this.refresh();
  }

  async chooseClass(): Promise<void> {
    const { app } = this;
    const chosen = await pickClass(app, {
      title: t('choose_class'),
      classes: () => app.session.schoolClassChoices({ subClasses: true }),
      selected: this.classroom,
    });
    if (!chosen) return;
    this.classroom = chosen;
    await this.refresh();
  }

  async search(): Promise<void> {
    const { navigator } = this.app;
    logLeaveRequest(this.app, 'Tìm kiếm');
    const among = { argumentClassroom: this.classroom };
    // The first page is awaited for a child; without one the second doesn't open. Both get the
    // class of this page, the second its day as well.
    const student = await navigator.open('/reminderSearchNew', among);
    if (!student) return;
    await navigator.open('/teacher-new/managementAbsentList', {
      ...among,
      argumentStudent: student,
      argumentDate: this.date,
    });
  }
}
