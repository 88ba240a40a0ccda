/*
 * Holds the state of the attendance page: its mode, and one controller each for the day and for
 * the week or month. The mode decides which of the two is shown, and refreshing, the current class
 * and the choice of a class go through that one. Each keeps its own class, so a change of mode has
 * to carry the class over. What the user may choose follows from the settings of the app's area
 * and from the session.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, EAttendanceMethod, WHOLE_SCHOOL_ID } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import { type TextKey, t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { type AttendanceArea, areas, type Mode } from '../areas';
import { arrivesOn } from '../controls';
import type { AttendanceDay } from '../day/attendance-day';
import { DayController } from '../day/day-controller';
import { ClassPeriod } from '../period/class-period';
import { attendanceRoutes, type DayArgs } from '../routes';
import { logAttendance } from '../status-changes';

/**
 * The Record type makes the compiler demand an entry for each Mode. The label is a key for t,
 * while `logged` goes to logAttendance as it stands.
 */
const modeTexts: Record<Mode, { label: TextKey; logged: string }> = {
  date: { label: 'Theo ngày', logged: 'Lọc theo ngày' },
  week: { label: 'Theo tuần', logged: 'Lọc theo tuần' },
  month: { label: 'Theo tháng', logged: 'Lọc theo tháng' },
};

/** The attendance of a class or the whole school: a day, a week or a month of it. */
export class AttendanceOverview {
  mode: Mode = 'date';
  readonly dayController: DayController;
  readonly period: ClassPeriod;
  /** The class that was chosen for the whole app when the page opened. */
  private readonly own: Classroom;

  constructor(
    readonly app: App,
    args: DayArgs,
  ) {
    this.own = app.session.classroom;
    this.dayController = new DayController(app, args);
    // `day` reads dayController, which must therefore exist by now. Both controllers begin with
    // the same class.
    this.period = new ClassPeriod(app, this.day.classroom);
    // With autoBind, components can pass methods such as search straight to onClick. With deep
    // off, MobX tracks the replacing of a field and leaves the objects in it as they are.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logAttendance(this.app, 'Xem danh sách');
    // Only the day is started, as the page begins in the mode 'date'. The period gets its call to
    // show when chooseMode picks a week or a month.
    return this.dayController.start();
  }

  refresh() {
    return this.shown.load();
  }

  get area(): AttendanceArea {
    return areas[this.app.area];
  }

  get day(): AttendanceDay {
    return this.dayController.day;
  }

  get showsDay(): boolean {
    return this.mode === 'date';
  }

  private get shown(): AttendanceDay | ClassPeriod {
    return this.showsDay ? this.day : this.period;
  }

  get classroom(): Classroom {
    return this.shown.classroom;
  }

  get dayText(): string {
    return this.area.dayText(this.day.date);
  }

  /** Absent where there are only days. */
  get modeLabel(): string | undefined {
    return this.area.modes.length > 1 ? t(modeTexts[this.mode].label) : undefined;
  }

  async chooseMode(): Promise<void> {
    // The class is taken before the mode changes. Afterwards `classroom` would already give the
    // class of the other controller.
    const { app, classroom } = this;
    const mode = await chooseOption(app.layers, {
      options: this.area.modes.map((value) => ({ value, label: t(modeTexts[value].label) })),
      selected: this.mode,
    });
    // A dismissed choice and the current mode both end here, before anything is logged or loaded.
    if (!mode || mode === this.mode) return;
    logAttendance(app, modeTexts[mode].logged);
    // This has to come before `classes` is read below, since that list depends on the mode.
    this.mode = mode;
    // Teachers read a month class by class.
    const isOffered = this.classes.some(({ ClassroomId }) => ClassroomId === classroom.ClassroomId);
    // Say the day showed the whole school and the user picks the month in an area where
    // classChoice isn't 'any': `classes` then lacks WHOLE_SCHOOL_ID, isOffered is false, and the
    // month opens with `own`.
    const next = { classroom: isOffered ? classroom : this.own };
    await (mode === 'date' ? this.day.show(next) : this.period.show({ ...next, mode }));
  }

  /** Others see the class that they have chosen for the whole app. */
  get choosesClass(): boolean {
    // Under 'ifAllowed' two things must hold: the school's option, which counts as off when it is
    // missing, and a main class as `own`. Under other settings only 'any' gives the choice.
    if (this.area.classChoice !== 'ifAllowed') return this.#choosesAny;
    const { AllowTeacherAttendanceWholeSchool = false } = this.app.session.options;
    return AllowTeacherAttendanceWholeSchool && isMainClass(this.own);
  }

  get #choosesAny(): boolean {
    return this.area.classChoice === 'any';
  }

  private get classes(): Classroom[] {
    const classes = this.app.session.schoolClassChoices({ subClasses: this.#choosesAny });
    if (this.#choosesAny || this.showsDay) return classes;
    // The whole school can be chosen for a day, but for a week or a month only where classChoice
    // is 'any'.
    return classes.filter(({ ClassroomId }) => ClassroomId !== WHOLE_SCHOOL_ID);
  }

  async chooseClass(): Promise<void> {
    const { app, classroom } = this;
    const chosen = await pickClass(app, {
      title: t(this.#choosesAny ? 'choose_class' : 'Chọn phạm vi điểm danh'),
      classes: () => this.classes,
      selected: classroom,
    });
    if (chosen) await this.shown.show({ classroom: chosen });
  }

  /** Whether the month can leave out the children whose days are all marked. */
  get hasFilter(): boolean {
    // The class is read only once showsDay is false, so it is the period's class that has to be a
    // main class.
    return !this.area.inPages && !this.showsDay && isMainClass(this.classroom);
  }

  get filterLabel(): string {
    return t(this.period.onlyUnmarked ? 'Chưa điểm danh' : 'Tất cả');
  }

  async chooseFilter(): Promise<void> {
    const { app, period } = this;
    const filter = await chooseOption(app.layers, {
      options: [
        { value: 'unmarked', label: t('Chưa điểm danh') },
        { value: 'all', label: t('Tất cả') },
      ],
      selected: period.onlyUnmarked ? 'unmarked' : 'all',
    });
    // Both values are non-empty strings, so only a dismissed choice stops here. Picking the
    // current filter again still calls show.
    if (!filter) return;
    logAttendance(app, 'Lọc theo trạng thái');
    await period.show({ onlyUnmarked: filter === 'unmarked' });
  }

  async search(): Promise<void> {
    const { app, day, period } = this;
    logAttendance(app, 'Tìm kiếm');
    if (!this.showsDay) {
      // For a week or a month, a search picks a child of the period and opens that child's month;
      // without a pick, nothing opens.
      const child = await period.pickChild();
      if (child) await period.openMonth(child);
      return;
    }
    // The search screen gets the class and the date that show now, not those the page was opened
    // with.
    const args: DayArgs = { argumentClassroom: day.classroom, argumentDate: day.date };
    await app.navigator.open(attendanceRoutes[app.area].search, args);
  }

  /** How the user tells the parents, where the school doesn't do it by itself. */
  get notice(): AttendanceArea['notice'] {
    const { IsAutoNotificationAttendance: isAutomatic } = this.app.session.options;
    return isAutomatic ? undefined : this.area.notice;
  }

  /**
   * All three must hold: the open tab is one of the area's faceTabs, the school marks by face, and
   * arrivals can be recorded on the day shown. Changing the tab or the day can therefore bring or
   * remove the face buttons.
   */
  get marksByFace(): boolean {
    const { attendanceMethod } = this.app.session;
    return (
      this.area.faceTabs.includes(this.day.tab) &&
      attendanceMethod === EAttendanceMethod.faceRecognize &&
      arrivesOn(this.app, this.day.date)
    );
  }
}
