import { refreshSchoolClasses } from '../../session/sync';
import { greetOnTeachersDay } from './greeting/teachers-day';
import { HomeTab } from './home-tab';
import { OwnTime } from './own-time';

/** The first tab of the newer and the branch area: the figures of a day that can be chosen. */
export abstract class DayHome extends HomeTab {
  readonly ownTime = new OwnTime(this);

  override start() {
    super.start();
    void this.#readSchoolClasses();
    greetOnTeachersDay(this.app);
  }

  /** For the pickers of those who may choose among all classes. */
  async #readSchoolClasses() {
    const { service, session } = this.app;
    await refreshSchoolClasses(service, session).catch((error) => console.debug(error));
  }
}
