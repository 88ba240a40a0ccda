import { AttendanceStatus } from '#features/attendance/records.ts';
import { isSameDate } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import { type OwnDayState, ownDayState } from './figures/own-day';
import type { HomeTab } from './home-tab';

/** In the school's list of ways in which its staff clock in. */
const BY_FACE = '3';

/** What the signed-in member of staff sees of the own working day, and does next. */
export class OwnTime {
  constructor(private readonly home: HomeTab) {}

  get dashboard() {
    return this.home.dashboard;
  }

  get day() {
    return this.dashboard.figures.ownDay.value;
  }

  get state(): OwnDayState | undefined {
    return this.day && ownDayState(this.day, this.#isByFace);
  }

  get honorific() {
    return honorificFor(this.home.app.session.teacher.Gender);
  }

  /** The branch area speaks of today whichever day it shows. */
  get isToday() {
    return this.#isInBranch || isSameDate(this.dashboard.day, new Date());
  }

  get mayClock() {
    return this.#isByFace && this.isToday;
  }

  openMonth() {
    void this.home.open(`${this.#area}/timeKeeping/detail`);
  }

  clockIn() {
    this.#clock(AttendanceStatus.attended);
  }

  clockOut() {
    this.#clock(AttendanceStatus.goneHome);
  }

  setUpFace() {
    const { toasts, session } = this.home.app;
    const { EmployeeId, FullName } = session.teacher;
    if (EmployeeId) {
      const args = { EmployeeId, FullName, ownDay: this.day };
      return void this.home.open(`${this.#area}/timeKeeping`, args);
    }
    const text = 'Tài khoản chưa có hồ sơ, cô vui lòng thêm hồ sơ để tiếp tục sử dụng.';
    toasts.show('warning', text);
  }

  #clock(argumentAttendanceFor: AttendanceStatus) {
    void this.home.open(`${this.#area}/timeKeepingByFaceRecognize`, { argumentAttendanceFor });
  }

  get #isInBranch() {
    return this.home.area === 'branch';
  }

  get #area() {
    return this.#isInBranch ? '/facility-management' : '/teacher-new';
  }

  get #isByFace() {
    const { EmployeeAttendanceMethod = '' } = this.home.app.session.options;
    return this.#isInBranch || EmployeeAttendanceMethod.includes(BY_FACE);
  }
}
