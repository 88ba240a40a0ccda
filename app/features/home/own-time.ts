/*
 * Tells from the home tab's dashboard and the session how the own working day stands and whether
 * one may clock, and opens the pages for it. Nothing is kept here: the getters read the home tab
 * anew, and both ways of clocking go through one private method, with only the status differing.
 */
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

  /**
   * Without a value for the own day there is no state either.
   */
  get state(): OwnDayState | undefined {
    return this.day && ownDayState(this.day, this.#isByFace);
  }

  get honorific() {
    return honorificFor(this.home.app.session.teacher.Gender);
  }

  get isToday() {
    return this.home.area.alwaysClocks || isSameDate(this.dashboard.day, new Date());
  }

  get mayClock() {
    return this.#isByFace && this.isToday;
  }

  openMonth() {
    this.home.open(this.home.area.timeKeeping.month);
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
    // The page for the face needs an EmployeeId; an account without one gets the warning below and
    // stays where it is.
    if (EmployeeId) {
      const args = { EmployeeId, FullName, ownDay: this.day };
      return this.home.open(this.home.area.timeKeeping.face, args);
    }
    const text = 'Tài khoản chưa có hồ sơ, cô vui lòng thêm hồ sơ để tiếp tục sử dụng.';
    toasts.show('warning', text);
  }

  #clock(argumentAttendanceFor: AttendanceStatus) {
    this.home.open(this.home.area.timeKeeping.clock, { argumentAttendanceFor });
  }

  get #isByFace() {
    const { app, area } = this.home;
    const { EmployeeAttendanceMethod = '' } = app.session.options;
    // The setting is searched as a string, so '1,3' counts as by face; a missing one becomes ''
    // and doesn't.
    return area.alwaysClocks || EmployeeAttendanceMethod.includes(BY_FACE);
  }
}
