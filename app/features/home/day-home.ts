import type { PlainRouteName } from '#shell/routes.ts';
import { greetOnTeachersDay } from './greeting/teachers-day';
import { HomeTab } from './home-tab';
import { OwnTime } from './own-time';

/** The first tab of the newer and the branch area: the figures of a day that can be chosen. */
export abstract class DayHome extends HomeTab {
  readonly ownTime = new OwnTime(this);
  /** Where that which parents send is looked after. */
  protected abstract readonly fromParents: Record<
    'leave' | 'medicine' | 'messages',
    PlainRouteName
  >;

  override start() {
    super.start();
    greetOnTeachersDay(this.app);
  }

  openLeave() {
    this.log('Tương tác', 'Xem đơn xin nghỉ');
    this.openCard(this.fromParents.leave);
  }

  openMedicine() {
    this.log('Tương tác', 'Xem dặn thuốc');
    this.openCard(this.fromParents.medicine);
  }

  openMessages() {
    this.log('Tương tác', 'Xem tin nhắn');
    this.openCard(this.fromParents.messages);
  }

  protected log(feature: string, action: string) {
    this.app.analytics.log('Tổng quan', feature, action);
  }
}
