import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, EAttendanceMethod, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { isMainClass } from '#session/session.ts';
import { formatDate, weekdayDateLabel, weekdayLabel } from '#text/dates.ts';
import { type TextKey, t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import type { AttendanceDay } from '../day/attendance-day';
import { DayController } from '../day/day-controller';
import { ClassPeriod, type PeriodMode } from '../period/class-period';
import { pickPeriodChild } from '../period/pick-period-child';
import { attendanceRoutes, type DayArgs } from '../routes';
import { logAttendance } from '../status-changes';
import { pickClass } from './pick-class';

type Mode = 'date' | PeriodMode;

const modes: Record<Area, readonly Mode[]> = {
  classic: ['date'],
  newer: ['date', 'month'],
  branch: ['date', 'week', 'month'],
};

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

  constructor(
    readonly app: App,
    args: DayArgs,
  ) {
    this.dayController = new DayController(app, args);
    this.period = new ClassPeriod(app, this.day.classroom);
    makeAutoObservable(
      this,
      { app: false, dayController: false, period: false },
      { autoBind: true },
    );
  }

  start() {
    logAttendance(this.app, 'Xem danh sách');
    return this.dayController.start();
  }

  refresh() {
    return this.shown.load();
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
    const { date } = this.day;
    return this.app.area === 'newer'
      ? `${weekdayLabel(date)}, ${formatDate(date)}`
      : weekdayDateLabel(date);
  }

  get modeLabel(): string | undefined {
    return modes[this.app.area].length > 1 ? t(modeTexts[this.mode].label) : undefined;
  }

  async chooseMode(): Promise<void> {
    const { app, classroom } = this;
    const mode = await chooseOption(app.layers, {
      options: modes[app.area].map((value) => ({ value, label: t(modeTexts[value].label) })),
      selected: this.mode,
    });
    if (!mode || mode === this.mode) return;
    logAttendance(app, modeTexts[mode].logged);
    this.mode = mode;
    // Teachers read a month class by class.
    const isOffered = this.classes.some(({ ClassroomId }) => ClassroomId === classroom.ClassroomId);
    const next = { classroom: isOffered ? classroom : app.session.classroom };
    await (mode === 'date' ? this.day.show(next) : this.period.show({ ...next, mode }));
  }

  /** Others see the class that they have chosen for the whole app. */
  get choosesClass(): boolean {
    const { area, session } = this.app;
    if (area !== 'newer') return area === 'branch';
    const { AllowTeacherAttendanceWholeSchool = false } = session.options;
    return AllowTeacherAttendanceWholeSchool && isMainClass(session.classroom);
  }

  private get classes(): Classroom[] {
    const { area, session } = this.app;
    const classes = session.schoolClassChoices({ subClasses: area === 'branch' });
    if (area === 'branch' || this.showsDay) return classes;
    return classes.filter(({ ClassroomId }) => ClassroomId !== WHOLE_SCHOOL_ID);
  }

  async chooseClass(): Promise<void> {
    const { app, classes, classroom } = this;
    const chosen = await pickClass(app.layers, {
      title: t(app.area === 'branch' ? 'choose_class' : 'Chọn phạm vi điểm danh'),
      classes,
      selected: classroom,
    });
    if (chosen) await this.shown.show({ classroom: chosen });
  }

  /** Whether the month can leave out the children whose days are all marked. */
  get hasFilter(): boolean {
    return this.app.area === 'newer' && !this.showsDay && isMainClass(this.classroom);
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
    if (!filter) return;
    logAttendance(app, 'Lọc theo trạng thái');
    await period.show({ onlyUnmarked: filter === 'unmarked' });
  }

  async search(): Promise<void> {
    const { app, day, period } = this;
    logAttendance(app, 'Tìm kiếm');
    if (!this.showsDay) {
      const child = await pickPeriodChild(app.layers, period.searchable);
      if (child) await period.openMonth(child);
      return;
    }
    const args: DayArgs = { argumentClassroom: day.classroom, argumentDate: day.date };
    await app.navigator.open(attendanceRoutes[app.area].search, args);
  }

  /** The school doesn't tell the parents by itself. */
  get mayNotify(): boolean {
    const { area, session } = this.app;
    return area !== 'newer' && !session.options.IsAutoNotificationAttendance;
  }

  get marksByFace(): boolean {
    const { area, session } = this.app;
    const hasRoom = area !== 'newer' || this.day.tab === 'notAttend';
    return hasRoom && session.attendanceMethod === EAttendanceMethod.faceRecognize;
  }
}
