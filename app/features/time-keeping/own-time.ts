import type { App } from '#app.ts';
import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import type { Area } from '#session/roles.ts';
import type { RouteName } from '#shell/routes.ts';
import { isSameDate } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import type { OwnDay } from './own-day';

/** In the school's list of ways in which its staff clock in. */
const BY_FACE = '3';

interface TimeArea {
  /** Whatever the school has set. */
  alwaysByFace: boolean;
  month: RouteName;
  clock: RouteName;
  face: RouteName;
}

const newer = {
  alwaysByFace: false,
  month: '/teacher-new/timeKeeping/detail',
  clock: '/teacher-new/timeKeepingByFaceRecognize',
  face: '/teacher-new/timeKeeping',
} as const satisfies TimeArea;

const areas = {
  // It has no clock of its own.
  classic: newer,
  newer,
  branch: {
    alwaysByFace: true,
    month: '/facility-management/timeKeeping/detail',
    clock: '/facility-management/timeKeepingByFaceRecognize',
    face: '/facility-management/timeKeeping',
  },
} as const satisfies Record<Area, TimeArea>;

/** What the signed-in member of staff sees of the own working day, and does next. */
export class OwnTime {
  constructor(
    private readonly app: App,
    /** The day that shows, and how it went as far as that is known. */
    private readonly shown: () => { date: Date; day: OwnDay | undefined },
  ) {}

  get #area() {
    return areas[this.app.area];
  }

  get day(): OwnDay | undefined {
    return this.shown().day;
  }

  get isMan() {
    return (this.app.session.teacher.Gender ?? 0) > 0;
  }

  get honorific() {
    return honorificFor(this.app.session.teacher.Gender);
  }

  get isToday() {
    return isSameDate(this.shown().date, new Date());
  }

  /** The clock is that of today, whatever day shows. */
  get mayClock() {
    return this.isByFace && this.isToday;
  }

  get isByFace() {
    const { EmployeeAttendanceMethod = '' } = this.app.session.options;
    return this.#area.alwaysByFace || EmployeeAttendanceMethod.includes(BY_FACE);
  }

  openMonth() {
    void this.app.navigator.open(this.#area.month);
  }

  clockIn() {
    this.#clock(AttendanceStatus.attended);
  }

  clockOut() {
    this.#clock(AttendanceStatus.goneHome);
  }

  setUpFace() {
    const { navigator, session, toasts } = this.app;
    if (session.teacher.EmployeeId) return void navigator.open(this.#area.face);
    const text = 'Tài khoản chưa có hồ sơ, cô vui lòng thêm hồ sơ để tiếp tục sử dụng.';
    toasts.show('warning', text);
  }

  #clock(argumentAttendanceFor: Direction) {
    void this.app.navigator.open(this.#area.clock, { argumentAttendanceFor });
  }
}
