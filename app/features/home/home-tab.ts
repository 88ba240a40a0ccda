import type { RefObject } from 'react';
import type { App } from '#app.ts';
import { openSideMenu } from '#features/account/menu/open-side-menu.tsx';
import { refreshMissing } from '#shell/area.ts';
import { readClasses } from '#shell/choose-own-class.ts';
import type { Given } from '#shell/navigator.tsx';
import { type ArgsOf, type RouteName, routes } from '#shell/routes.ts';
import type { TabShell } from '#shell/tab-shell.tsx';
import type { Topic } from '#state/changes.ts';
import { isSameDate } from '#text/dates.ts';
import { areas } from './areas';
import { Dashboard } from './dashboard';
import type { Figure } from './figures/day-figures';
import type { Feature } from './offers/feature';

export interface TabArgs {
  tabShell: TabShell;
}

/** Pages that can be opened on another day than today. */
type DayRouteName = {
  [Name in RouteName]: 'argumentDate' extends keyof ArgsOf<Name> ? Name : never;
}[RouteName];

/** One of the tabs from which everything else is reached, with its figures. */
export abstract class HomeTab {
  readonly dashboard: Dashboard;
  readonly scroller: RefObject<HTMLDivElement | null> = { current: null };

  constructor(
    readonly app: App,
    protected readonly shell: TabShell,
  ) {
    this.dashboard = new Dashboard(app, () => ({
      classroomId: this.classroomId,
      figures: this.shownFigures,
    }));
  }

  /** What the page shows, and so what is read. */
  protected abstract get shownFigures(): readonly Figure[];

  get figures() {
    return this.dashboard.figures;
  }

  get area() {
    return areas[this.shell.area];
  }

  protected get offers(): readonly Feature[] {
    return this.area.features(this.app).flatMap(({ features }) => features);
  }

  get leadsTo() {
    return this.offers.flatMap(({ opens }) =>
      opens === 'newsfeed' || opens === 'fees' ? [] : routes[opens].load,
    );
  }

  start() {
    this.dashboard.start();
  }

  /** Read as a whole, it also finds a class that the teacher was given meanwhile. */
  async refresh(changed?: readonly Topic[]): Promise<void> {
    if (!changed) refreshMissing(this.app);
    const findsClasses = !changed && !this.area.isOfSchool;
    await Promise.all([findsClasses && readClasses(this.app), this.dashboard.refresh(changed)]);
  }

  dispose() {
    this.dashboard.dispose();
  }

  scrollToTop() {
    this.scroller.current?.scrollTo({ top: 0, behavior: 'smooth' });
  }

  /** The class that is counted; nothing for the whole school. */
  get classroomId() {
    return this.area.isOfSchool ? undefined : this.app.session.classroom.ClassroomId;
  }

  /** Tells a teacher without a class why nothing opens. She may just have been given her first. */
  protected async withClass(open: () => void): Promise<void> {
    const { session, toasts } = this.app;
    if (session.classes.length === 0) await readClasses(this.app, { cover: true });
    if (session.classes.length > 0) return open();
    const text =
      'Cô chưa phụ trách lớp nào. Vui lòng liên hệ Quản lý để phân công nuôi dạy và sử dụng các tính năng nhé!';
    toasts.show('warning', text);
  }

  open<Name extends RouteName>(name: Name, ...args: Given<Name>) {
    void this.app.navigator.open(name, ...args);
  }

  /** Opens what a card tells of; on the day that it tells of, where that is not today. */
  openCard<Name extends DayRouteName>(name: Name, ...[args]: Given<Name>) {
    const { day } = this.dashboard;
    const shown = isSameDate(day, new Date()) ? args : { argumentDate: day, ...args };
    this.open(name, ...([shown] as Given<Name>));
  }

  openFeature({ opens, logged }: Feature) {
    if (logged) this.app.analytics.log('Khác', 'Tính năng', logged);
    if (opens === 'newsfeed') return this.openNewsfeed();
    if (opens !== 'fees') return void this.open(opens);
    this.shell.select(0);
    this.app.events.fire('showFees');
  }

  openNewsfeed() {
    this.shell.select(1);
  }

  openMenu() {
    void openSideMenu(this.app, this.shell);
  }

  openNotifications() {
    this.open(this.area.notifications);
  }
}
