import { compareStructural, reaction, when } from 'mobx';
import type { App } from '#app.ts';
import { isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { announceMode, followUp, refreshArea, refreshSession } from './area';
import { tellNewDay } from './today';

const LOOK_EVERY = 15_000;
/** For what the first page asks for, before the rest takes its share of the line. */
const HEAD_START = 1000;

/** What the app does once it shows its first page, and each time it comes back to the front. */
export class Lifecycle {
  #watch: ReturnType<typeof setInterval> | undefined;
  /** The day on which the whole area was last read. */
  #readOn = new Date();
  #reading: Promise<void> | undefined;
  /** Yesterday's pages stay until what was entered on them is left. */
  #isHeldUp = false;

  constructor(
    private readonly app: App,
    /** Opens what was tapped outside the app. */
    private readonly openTapped: (data: unknown) => void,
  ) {}

  start() {
    const { app } = this;
    app.storage.write('isOpenNativeView', false);
    void app.renewal.ifNearExpiry();
    if (app.session.isLoggedIn && !app.session.isComplete) app.openHome();
    else this.#openAtOnce();
    when(() => app.navigator.pages[0]?.opened !== undefined).then(() =>
      setTimeout(() => app.events.fire('started'), HEAD_START),
    );
    this.#startWatch();
    this.#followSchoolDays();
    // A sign-in has read all that the first return of a day does.
    app.events.on('homeOpened', () => {
      this.#readOn = new Date();
    });
    app.events.on('notificationTapped', ({ data }) => this.#openTapped(data));
    app.platform.push.on('tapped', (data) => this.#openTapped(data));
    app.platform.device.onVisibility((visible) => (visible ? this.#resume() : this.#pause()));
  }

  /** With what was read the last time. */
  #openAtOnce() {
    const { app } = this;
    app.navigator.reset(app.home);
    announceMode(app);
    if (!app.session.isLoggedIn) return;
    setTimeout(() => {
      refreshSession(app).catch((error) => console.debug('No sync:', error));
      followUp(app);
    }, HEAD_START);
  }

  #pause() {
    clearInterval(this.#watch);
    this.#watch = undefined;
    this.app.events.fire('hidden');
  }

  async #resume() {
    const { app } = this;
    this.#startWatch();
    // The host had laid a screen of its own over the app: only posts are written there, and nothing
    // else has grown old, but overnight.
    const wasCovered = app.storage.read('isOpenNativeView');
    app.storage.write('isOpenNativeView', false);
    if (wasCovered && !this.#isNewDay) return app.changes.announce('posts');
    await app.renewal.ifNearExpiry();
    app.events.fire('returned');
    if (!app.session.isLoggedIn) return;
    if (this.#isNewDay) this.followDay();
    else for (const page of app.navigator.pages) page.refreshIfStale();
  }

  get #isNewDay(): boolean {
    return !isSameDate(this.#readOn, new Date());
  }

  /**
   * Homes and lists that stand since yesterday would mark children for the wrong day, as on a tablet
   * that is never put away. Called before each tap, too: it must not reach them.
   */
  readonly followDay = () => {
    const { layers, session } = this.app;
    if (!session.isLoggedIn || !this.#isNewDay) return;
    tellNewDay();
    if (this.#isHeldUp) return;
    const unsaved = layers.stack.slice(1).filter((layer) => layer.unsaved > 0);
    const areLeft = () =>
      unsaved.every((layer) => !layer.open || (layer.wasEmptied && layer.unsaved === 0));
    if (areLeft()) return void this.#startDay();
    this.#isHeldUp = true;
    void when(areLeft).then(() => {
      this.#isHeldUp = false;
      this.followDay();
    });
  };

  async #startDay() {
    this.#readOn = new Date();
    this.#reading = refreshArea(this.app);
    await this.#reading;
    this.app.host.call('reloadContentWhenActive', '');
  }

  /**
   * The tap may have brought the app back, or started it: the page opens over a home that is there
   * to stay.
   */
  async #openTapped(data: unknown) {
    const { app } = this;
    this.followDay();
    await this.#reading;
    await when(() => app.navigator.pages[0]?.name !== '/bridgeScreenChangeMode');
    this.openTapped(data);
  }

  /** Lists ask for nothing on a day off, and would stay empty when it turns out to be none. */
  #followSchoolDays() {
    const { changes, session } = this.app;
    reaction(
      () => [session.weekendDays, session.holidays],
      () => session.isLoggedIn && changes.announce('schoolDays'),
      { equals: compareStructural },
    );
  }

  #startWatch() {
    clearInterval(this.#watch);
    const watch = setInterval(async () => {
      const isOnline = await this.app.platform.device.isOnline();
      // A check that the phone's sleep has broken off says nothing.
      if (this.#watch !== watch) return;
      // Where the line is down at night, the home of the new day would stand empty in the morning.
      if (isOnline) return this.followDay();
      this.app.toasts.showNetworkNotice(t('Cô vui lòng kiểm tra kết nối mạng và thử lại'), () =>
        this.app.openNetworkHelp(),
      );
    }, LOOK_EVERY);
    this.#watch = watch;
  }
}
