/*
 * Holds the state of the home page for a whole school and turns taps on its cards into log
 * entries, navigation or sheets. The cards call its methods; most of these end in openCard, open
 * or openNewsfeed, which it inherits, while the three comparisons by class share one private
 * method that runs them as a keyed task. The selected tab and the kind of class are observable, so
 * observer components that read them redraw when they change. start subscribes to an app event and
 * dispose ends that subscription.
 */
import { makeObservable, observable } from 'mobx';
import type { AttendanceStatus } from '#features/attendance/records.ts';
import type { CommentStatus } from '#features/comments/records.ts';
import { EClassType } from '#session/records.ts';
import { REACTION } from '#ui/moved.ts';
import { DayHome } from '../day-home';
import type { FeeMonth } from '../figures/records';
import { remindOfFaceSetup } from '../figures/requests';
import { branchFigures } from '../offers/branch';

/** The day of the whole school, for managers and media staff. */
export class BranchHome extends DayHome {
  feeTabSelected = false;
  /** Of which classes the attendance is compared. */
  classKind: number = EClassType.mainClass;
  /**
   * Does nothing until start replaces it, so dispose can call it even if start never ran.
   */
  #stopListening = () => {};

  constructor(...parts: ConstructorParameters<typeof DayHome>) {
    super(...parts);
    // Runs after super and after the fields above have their initial values, which is what
    // makeObservable needs. A new field that should cause a redraw has to be added to this list.
    makeObservable(this, { feeTabSelected: observable, classKind: observable });
  }

  protected get shownFigures() {
    return branchFigures(this.app.mode);
  }

  override start() {
    super.start();
    this.log('Tổng quan', 'Xem nuôi dạy');
    // Sets the field directly instead of through select, so switching by event logs nothing.
    // Without a mounted scroller the jump to the top is skipped.
    this.#stopListening = this.app.events.on('showFees', () => {
      this.feeTabSelected = true;
      this.scroller.current?.scrollTo({ top: 0 });
    });
  }

  override dispose() {
    this.#stopListening();
    super.dispose();
  }

  get hasFees() {
    return this.dashboard.shows('fees');
  }

  select(tab: 'care' | 'fees') {
    this.feeTabSelected = tab === 'fees';
    // The care tab logs one entry and stops here; the fees tab logs two, the second straight to
    // analytics.
    if (!this.feeTabSelected) return this.log('Tổng quan', 'Xem nuôi dạy');
    this.log('Tổng quan', 'Xem quản lý thu');
    this.app.analytics.log('Quản lý thu', 'Kỳ thu', 'Xem danh sách');
  }

  openAttendance(argumentStatus: AttendanceStatus) {
    this.openCard('/facility-management/attendance', { argumentStatus });
  }

  openComments(argumentStatus: CommentStatus) {
    this.openCard('/facility-management/comment', { argumentStatus });
  }

  openPosts() {
    this.log('Tương tác', 'Xem bài đăng');
    this.openNewsfeed();
  }

  approvePosts() {
    // Approval is a screen of the native host, so without its bridge on window the newsfeed opens
    // instead.
    if (!window.ServiceNative) return this.openNewsfeed();
    this.app.host.call('openPostingApproval', '');
  }

  compareAttendance() {
    this.log('Biểu đồ', 'Xem điểm danh lớp');
    return this.#compare(async () => {
      const { showAttendanceByClass } = await import('./by-class/attendance-by-class');
      await showAttendanceByClass(this);
    });
  }

  compareComments() {
    this.log('Biểu đồ', 'Xem nhận xét lớp');
    return this.#compare(async () => {
      const { showCommentsByClass } = await import('./by-class/comments-by-class');
      await showCommentsByClass(this.app);
    });
  }

  comparePosts() {
    this.log('Bài đăng', 'Xem bài đăng lớp');
    return this.#compare(async () => {
      const { showPostsByClass } = await import('./by-class/posts-by-class');
      await showPostsByClass(this.app);
    });
  }

  collectMoney() {
    void this.open('/facility-management/collectMoney');
  }

  openFeeMonth(year: number, { Month }: FeeMonth) {
    // A month that is missing or 0 makes the tap do nothing. Month 9 under year 2024 opens the
    // details with month 9 and year 2024.
    if (Month) void this.open('/facility-management/paymentMonthDetails', { month: Month, year });
  }

  setUpFaces() {
    void this.open('/face-recognizer-settings-clone');
  }

  async remindTeachers() {
    const { app } = this;
    const remind = async () => {
      // The name for the request comes from a draft attempt. The success message waits for that
      // attempt, so a rejected one skips both the message and the rest after it.
      const { attempt } = app.drafts.at('reminder of face setup');
      await attempt.add([], ({ name }) => remindOfFaceSetup(app.service, name));
      app.toasts.show('success', 'Gửi thông báo thành công');
      // The second of two quick taps would remind them all once more.
      await new Promise((rest) => setTimeout(rest, REACTION));
    };
    await app.task(remind, { key: 'remindOfFaceSetup' });
  }

  /** One sheet at a time, and a word when its code can't be fetched. */
  #compare(show: () => Promise<void>) {
    // All three comparisons use this one key. The task lasts until show settles, which includes
    // fetching the code and awaiting the function that opens the sheet.
    return this.app.task(show, { key: 'byClass' });
  }
}
