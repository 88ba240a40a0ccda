import { makeAutoObservable, runInAction } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { type Page, PagedList } from '#state/paged-list.ts';
import { isSameDate, isToCome } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { type AttendanceArea, areas, hidesHours } from '../areas';
import { type ChildControls, controlsOf } from '../controls';
import { type ClassDayQuery, fetchAttendanceDashboard } from '../requests';
import { type StudentAttendanceRow, stateOf } from '../rows';
import {
  askStatus,
  changedDay,
  changeStatus,
  isChanging,
  type StatusChangeName,
} from '../status-changes';
import {
  countsOf,
  type DayChild,
  type DayGroup,
  type DayTab,
  type GroupName,
  groupOf,
  groupsOf,
  tabOf,
  tabOfStatus,
} from './groups';
import { type DaySubject, readChildren } from './read-children';

export interface DayOptions {
  classroom?: Classroom;
  date?: Date;
  tab?: DayTab;
  /** Finds children by name; a manager's search shows nobody before something is typed. */
  searches?: boolean;
}

/**
 * Milliseconds without a mark after which marked children take their new look and place. Longer than
 * a teacher needs from one child to the next, since the list takes no taps right after it.
 */
const CALM = 3000;

/** The children of a class, or of the whole school, on one day. */
export class AttendanceDay {
  classroom: Classroom;
  date: Date;
  tab: DayTab;
  search = '';
  folded: readonly GroupName[] = [];
  readonly children: PagedList<DaySubject, DayChild>;
  /** Of the whole list, where `children` holds a page of one tab. */
  readonly figures: Loader<ClassDayQuery, Record<DayTab, number>>;
  readonly #area: AttendanceArea;
  /** Each tab is a list of its own, with the figures apart. */
  readonly #inPages: boolean;
  #calm: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly app: App,
    private readonly options: DayOptions = {},
  ) {
    const { classroom, date = new Date(), tab = 'notAttend' } = options;
    this.#area = areas[app.area];
    const usual = this.#area.classChoice === 'any' ? wholeSchool : app.session.classroom;
    this.classroom = classroom ?? usual;
    this.date = date;
    this.tab = tab;
    this.#inPages = this.#area.inPages && !options.searches;
    this.figures = new Loader(async (day, signal) => {
      // Else they would lack the marks that show already.
      await this.children.written();
      return countsOf(await fetchAttendanceDashboard(app.service, day, signal));
    });
    this.children = new PagedList({
      read: (subject, page, signal) => this.#read(subject, page, signal),
      key: ({ studentId }) => studentId,
      take: this.#inPages ? 20 : Number.POSITIVE_INFINITY,
      counted: (child) => tabOfStatus(child.status) === this.tab,
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isWholeSchool(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  /** Children of several classes may have the same name. */
  get showsClasses(): boolean {
    return this.#searchedClass(this.search.trim()) === WHOLE_SCHOOL_ID;
  }

  get hidesHours(): boolean {
    return hidesHours(this.app.area, this.classroom);
  }

  /** Why there are no children to mark; stands in the place of the list. */
  get notice(): string | undefined {
    if (!this.classroom.ClassroomId) return t('Giáo viên chưa được phân công giảng dạy');
    return this.app.session.dayOffLabel(this.date);
  }

  /** Nobody can be marked, and there is nothing to sum up or to tell the parents. */
  get isOff(): boolean {
    return !!this.notice || (!this.hasTabs && this.children.rows.length === 0);
  }

  /** One tab shows at a time; else all groups, one after the other. */
  get hasTabs(): boolean {
    return this.#inPages || (this.#area.schoolInTabs && this.isWholeSchool && !this.search);
  }

  get groups(): DayGroup[] {
    return groupsOf(this.#area, this.children.rows, this.folded);
  }

  /** What the list shows: the children of the tab, or the groups with their children. */
  get lines(): readonly (DayGroup | DayChild)[] {
    if (this.hasTabs) return this.children.rows.filter(({ group }) => tabOf(group) === this.tab);
    return this.groups.flatMap((group) =>
      group.expanded && !group.sideBySide ? [group, ...group.rows] : [group],
    );
  }

  /** How many children are in each state now, wherever they stand on the screen. */
  get counts(): Record<DayTab, number> {
    const counts = { notAttend: 0, inSchool: 0, absent: 0 };
    if (this.#inPages) return this.figures.value ?? counts;
    for (const child of this.children.rows) counts[tabOfStatus(child.status)]++;
    return counts;
  }

  /** Until then the counts are 0 for want of an answer. */
  get isCounted(): boolean {
    if (this.#inPages) return this.figures.value !== undefined;
    return !['loading', 'error'].includes(this.children.state);
  }

  async load(): Promise<void> {
    const { date, tab, notice, options } = this;
    const fullName = this.search.trim();
    if (notice || (options.searches && !fullName && this.#area.inPages)) {
      this.children.clear();
      this.figures.clear();
      return;
    }
    const classroomId = this.#searchedClass(fullName) ?? '';
    await this.children.load({
      classroomId,
      date,
      ...(this.#inPages && { tab }),
      ...(fullName && { fullName }),
    });
  }

  /** Another class, day, tab or name. What showed before is gone at once. */
  show(change: Partial<Pick<AttendanceDay, 'classroom' | 'date' | 'tab' | 'search'>>) {
    Object.assign(this, change);
    if (change.date || change.classroom) {
      // Else the children of another day would seem to be missing.
      this.folded = [];
      // The new ones wait for marks that are under way.
      this.figures.clear();
    }
    if (!this.hasTabs) this.tab = 'notAttend';
    return this.load();
  }

  fold(name: GroupName) {
    // The list moves anyway, and she may look for a child where it belongs now.
    this.#settle();
    this.folded = this.folded.includes(name)
      ? this.folded.filter((other) => other !== name)
      : [...this.folded, name];
  }

  controlsOf(child: StudentAttendanceRow): ChildControls {
    const { area, session } = this.app;
    return controlsOf(child, {
      area,
      method: session.attendanceMethod,
      dayType: session.dayType(this.date),
      isToCome: isToCome(this.date),
    });
  }

  isChanging(child: StudentSummary): boolean {
    return isChanging(this.app, child);
  }

  /**
   * Marks a child on the day that shows now, whatever is chosen while it runs. The row shows the mark
   * at once, and takes it back where it wasn't written.
   */
  async mark(name: StatusChangeName, child: StudentAttendanceRow): Promise<void> {
    if (this.isChanging(child)) return;
    const { date } = this;
    if (name === 'arrive' || name === 'goHome') this.#settleWhenCalm();
    const write = changeStatus(this.app, name, child, date).then((row) => {
      if (!row && isSameDate(date, this.date)) this.put(child);
      return this.update(child, date, row);
    });
    // A marked child leaves its tab, so the next page could skip another. A whole class has no pages.
    const end = this.#inPages ? this.children.during(write) : write;
    this.put(changedDay(name, child));
    await end;
  }

  /** Shows what became of a child on that day. Without its new row, only the service knows. */
  async update(child: StudentSummary, date: Date, row?: StudentAttendanceRow): Promise<void> {
    if (this.isChanging(child)) return;
    // After a sheet the child may have been marked by a colleague: the row stays in sight with it.
    if (!row) this.#settleWhenCalm();
    const changed = row ?? (await askStatus(this.app, child, date));
    if (!isSameDate(date, this.date)) return;
    if (changed) this.put(changed);
    else void this.load();
  }

  private put(changed: StudentAttendanceRow) {
    const old = this.children.rows.find(
      // An extra class has a day of its own for the same child.
      ({ studentId, classroomId }) =>
        studentId === changed.studentId && classroomId === changed.classroomId,
    );
    if (!old) return;
    const before = old.before ?? old;
    const isNews = stateOf(changed) !== stateOf(before);
    this.children.replace({ ...changed, group: old.group, before: isNews ? before : undefined });
    if (!this.#calm) this.#settle();
    const [from, to] = [tabOfStatus(old.status), tabOfStatus(changed.status)];
    if (from === to) return;
    this.figures.change((figures) => {
      const left = { ...figures, [from]: figures[from] - 1 };
      return { ...left, [to]: left[to] + 1 };
    });
  }

  /**
   * Under a quick thumb a row that moves, or that has another button in the same place, would have
   * it mark the wrong child or the wrong thing.
   */
  #settleWhenCalm() {
    clearTimeout(this.#calm);
    this.#calm = setTimeout(() => runInAction(this.#settle), CALM);
  }

  readonly #settle = () => {
    clearTimeout(this.#calm);
    this.#calm = undefined;
    for (const { before, ...child } of this.children.rows) {
      // From a tab that is a list of its own they go with the next load.
      const group = this.#inPages ? child.group : groupOf(child);
      if (before && !this.isChanging(child)) this.children.replace({ ...child, group });
    }
  };

  /** A teacher who may mark the whole school also finds a child of another class. */
  #searchedClass(fullName: string): string | undefined {
    const { app, classroom } = this;
    const finds = fullName && this.#area.classChoice === 'ifAllowed' && isMainClass(classroom);
    const { AllowTeacherAttendanceWholeSchool: allowed } = app.session.options;
    return finds && allowed ? WHOLE_SCHOOL_ID : classroom.ClassroomId;
  }

  #read(subject: DaySubject, page: Page, signal: AbortSignal): Promise<DayChild[]> {
    const { classroomId, date } = subject;
    // Others mark children too, so the figures come anew with the list. Not with more of it: whom
    // others have marked since still stands there as unmarked.
    const isAnew = page.skip === 0 && this.children.state !== 'more';
    if (this.#inPages && isAnew) void this.figures.load({ classroomId, date });
    return readChildren(this.app, subject, page, signal);
  }
}
