/*
 * Holds which class and which week or month is shown, and loads the attendance rows for it.
 * Changes come in through show, which sets the fields and then loads; load packs them into a
 * Subject, and the paged list hands that back to the private read together with a page and a
 * signal. The area of the app decides the request: a whole class for one month, or pages between
 * two dates. Finding a child and opening its month start from the same state.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, EClassType, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { type Page, PagedList } from '#state/paged-list.ts';
import {
  addDays,
  endOfMonth,
  endOfWeek,
  formatDate,
  startOfMonth,
  startOfWeek,
} from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { pickChild } from '#ui/lists/pick-child.tsx';
import { areas, type Mode } from '../areas';
import { fetchClassMonth, fetchPeriod } from '../requests';
import { attendanceRoutes, type MonthAttendanceArgs } from '../routes';
import type { PeriodAttendanceRow } from '../rows';

interface Subject {
  classroomId: string;
  mode: PeriodMode;
  date: Date;
  onlyUnmarked: boolean;
  search?: string;
}

type PeriodMode = Exclude<Mode, 'date'>;

/** The week or month of a class, a line for each child. Managers also see that of the school. */
export class ClassPeriod {
  classroom: Classroom;
  mode: PeriodMode = 'month';
  /** Any day of the period. */
  date = new Date();
  /** Leaves out the children whose days are all marked; teachers choose it. */
  onlyUnmarked: boolean;
  readonly children: PagedList<Subject, PeriodAttendanceRow>;

  constructor(
    private readonly app: App,
    classroom: Classroom,
  ) {
    this.classroom = classroom;
    // Starts as true for any class that isn't a sub class, also when its type is missing.
    this.onlyUnmarked = classroom.ClassType !== EClassType.subClass;
    // The page size is settled here once: without a limit where the whole class comes in one
    // reply, otherwise 20.
    this.children = new PagedList({
      read: (subject, page, signal) => this.#read(subject, page, signal),
      key: ({ studentId }) => studentId,
      take: this.#isWhole ? Number.POSITIVE_INFINITY : 20,
    });
    // Comes last, when the fields are there to be observed. Binding lets pages pass showNext or
    // pickChild on as bare functions; without deep, rows and dates stay plain objects, so a change
    // must replace them.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get title(): string {
    const { mode, date } = this;
    if (mode === 'month') return `${t('Tháng ')}${formatDate(date, 'MM/yyyy')}`;
    // Counts blocks of seven days from the 1st, not calendar weeks: the 7th gives 1, the 8th gives
    // 2. The day held in date counts, not the Monday of its week.
    const week = Math.ceil(date.getDate() / 7);
    const [first, last] = [startOfWeek(date), endOfWeek(date)].map((day) =>
      formatDate(day, 'dd/MM'),
    );
    return `Tuần ${week} (${first} - ${last})`;
  }

  async load(): Promise<void> {
    // Without a class id nothing is requested, and the list keeps what it had.
    if (this.classroom.ClassroomId) await this.children.load(this.#subject());
  }

  show(change: Partial<Pick<ClassPeriod, 'classroom' | 'mode' | 'date' | 'onlyUnmarked'>>) {
    // The fields must be set before loading, because the subject is read from them.
    Object.assign(this, change);
    return this.load();
  }

  showNext() {
    const { mode, date } = this;
    // Months step by way of their first day, so 31 January leads to February and can't spill into
    // March. Weeks move seven days and keep the weekday.
    return this.show({ date: mode === 'month' ? startOfMonth(date, 1) : addDays(date, 7) });
  }

  showPrevious() {
    const { mode, date } = this;
    return this.show({ date: mode === 'month' ? startOfMonth(date, -1) : addDays(date, -7) });
  }

  get showsClasses(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  /** Lets the user find a child: among all, or in a list of its own that the service searches. */
  pickChild(showing?: StudentSummary): Promise<PeriodAttendanceRow | undefined> {
    // Taken once, so each search stays with the class and dates that were shown when the picker
    // opened.
    const subject = this.#subject();
    // A separate list keeps search results out of the rows on the page.
    const found = new PagedList({
      read: (search: string, page, signal) => this.#read({ ...subject, search }, page, signal),
      key: ({ studentId }) => studentId,
    });
    return pickChild(this.app.layers, {
      title: t('student_list'),
      children: this.#isWhole ? this.children.rows : found,
      withClass: this.showsClasses,
      showing,
    });
  }

  async openMonth(student: PeriodAttendanceRow): Promise<void> {
    const args: MonthAttendanceArgs = { student, date: this.date, pickChild: this.pickChild };
    await this.app.navigator.open(attendanceRoutes[this.app.area].month, args);
  }

  /** Teachers get the whole class at once. */
  get #isWhole(): boolean {
    return !areas[this.app.area].inPages;
  }

  #subject(): Subject {
    const { classroom, mode, date, onlyUnmarked } = this;
    return { classroomId: classroom.ClassroomId ?? '', mode, date, onlyUnmarked };
  }

  #read(subject: Subject, page: Page, signal: AbortSignal): Promise<PeriodAttendanceRow[]> {
    const { classroomId, mode, date, onlyUnmarked, search } = subject;
    const { service } = this.app;
    if (this.#isWhole) {
      // Mode, search and page play no part here: one request brings the month that date lies in.
      return fetchClassMonth(service, { classroomId, month: date, onlyUnmarked }, signal);
    }
    // Both ends of a week keep the time of day: 8 October 10:00 gives 6 October 10:00 to 12
    // October 10:00. The choice of unmarked children isn't sent on this path.
    const [start, end] =
      mode === 'week'
        ? [startOfWeek(date), endOfWeek(date)]
        : [startOfMonth(date), endOfMonth(date)];
    return fetchPeriod(service, { classroomId, start, end, search, ...page }, signal);
  }
}
