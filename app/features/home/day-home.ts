import { OwnTime } from '#features/time-keeping/own-time.ts';
import type { Topic } from '#state/changes.ts';
import { greetOnTeachersDay } from './greeting/teachers-day';
import { HomeTab } from './home-tab';

/** The first tab of the newer and the branch area: the figures of a day that can be chosen. */
export abstract class DayHome extends HomeTab {
  readonly ownTime = new OwnTime(this.app, () => ({
    date: this.dashboard.day,
    day: this.figures.ownDay.value,
  }));

  override start() {
    super.start();
    greetOnTeachersDay(this.app);
  }

  /** The day of the greeting may begin while the app stays open. */
  override refresh(changed?: readonly Topic[]) {
    greetOnTeachersDay(this.app);
    return super.refresh(changed);
  }

  openLeave() {
    this.log('Tương tác', 'Xem đơn xin nghỉ');
    this.openCard(this.area.fromParents.leave);
  }

  openMedicine() {
    this.log('Tương tác', 'Xem dặn thuốc');
    this.open(this.area.fromParents.medicine);
  }

  openMessages() {
    this.log('Tương tác', 'Xem tin nhắn');
    this.open(this.area.fromParents.messages);
  }

  protected log(feature: string, action: string) {
    this.app.analytics.log('Tổng quan', feature, action);
  }
}
