/*
 * Keeps the state of a notification screen: two paged lists that read through the app's service,
 * which of them is shown, and the row to scroll to. `start()` watches the session's class, loads
 * both lists and then logs the teacher's one; `dispose()` ends that watch. Opening a row marks it
 * as read in its list without waiting for the service, then hands it to `openNotification`.
 * Marking everything as read writes first and then compares the lists as the service returns them.
 */
import { makeAutoObservable, reaction } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { PagedList } from '#state/paged-list.ts';
import { isSameDate } from '#text/dates.ts';
import { areas } from '../areas';
import { openNotification } from '../open-notification';
import type { Notification } from '../records';
import { fetchNotifications, markAllRead, markRead, type NotificationList } from '../requests';

const viewed = { Teacher: 'Xem tin tức', Feeds: 'Xem bảng tin' } as const;

/** What happened, in two lists: for the user, and on the news feed. */
export class NotificationCentre {
  readonly lists: Record<NotificationList, PagedList<undefined, Notification>>;
  shown: NotificationList = 'Teacher';
  /** The row to be scrolled to; a new object each time. */
  inSight: { key: string } | undefined = undefined;
  /**
   * Does nothing until `start()` puts the real disposer here, so `dispose()` may be called before
   * it.
   */
  #stopWatching = () => {};

  constructor(
    readonly app: App,
    /** A tab has nothing to go back to. */
    readonly isTab: boolean,
  ) {
    this.lists = { Teacher: this.#list('Teacher'), Feeds: this.#list('Feeds') };
    // With `deep: false` a change is noticed when `shown` or `inSight` is assigned, not when
    // something inside the value changes. `autoBind` lets the methods be handed over as bare
    // callbacks.
    makeAutoObservable(this, { lists: false }, { autoBind: true, deep: false });
  }

  get area() {
    return areas[this.app.area];
  }

  #list(which: NotificationList) {
    return new PagedList<undefined, Notification>({
      read: (_, page, signal) => fetchNotifications(this.app.service, which, page, signal),
      key: keyOf,
    });
  }

  async start() {
    const { session } = this.app;
    // A reaction doesn't run its effect at the start, only when the identifier changes, so the
    // first load needs its own call below.
    this.#stopWatching = reaction(
      () => session.classroom.ClassroomId,
      // A sign-out takes the class away before the page is gone.
      () => session.isLoggedIn && this.refresh(),
    );
    // `log` counts the rows that are loaded, so it has to wait for them.
    await this.refresh();
    this.log('Teacher');
  }

  async refresh(): Promise<void> {
    await Promise.all(Object.values(this.lists).map((list) => list.load(undefined)));
  }

  dispose() {
    this.#stopWatching();
  }

  show(which: NotificationList) {
    this.shown = which;
  }

  log(which: NotificationList) {
    // Counts loaded rows only: with 20 loaded and 3 of them from today, 3 is logged.
    const today = this.lists[which].rows.filter(({ createdAt }) =>
      isSameDate(createdAt, new Date()),
    );
    this.app.analytics.log('Khác', 'Thông báo', viewed[which], today.length);
  }

  open(which: NotificationList, notification: Notification) {
    if (!notification.isRead) void this.#markRead(which, notification);
    openNotification(this.app, notification);
  }

  /** It shows at once, and is taken back quietly when it fails. */
  async #markRead(which: NotificationList, notification: Notification) {
    const list = this.lists[which];
    // The copy differs in `isRead` alone, which `keyOf` doesn't use, so it has the same key as the
    // row that it replaces.
    list.replace({ ...notification, isRead: true });
    await list
      .during(markRead(this.app.service, notification.id))
      .catch(() => list.replace(notification));
  }

  markAllRead() {
    const { app } = this;
    const write = async () => {
      await markAllRead(app.service, app.session.login.User ?? {});
      // Not awaited: the write counts as done once the service has answered, whatever the reload
      // does.
      void this.refresh();
      return true;
    };
    const isWritten = async () => {
      await this.refresh();
      const rows = Object.values(this.lists).flatMap((list) => list.rows);
      // `every` is true for no rows, so two empty lists count as written.
      return rows.every(({ isRead }) => isRead);
    };
    const options = { key: 'notifications', cover: true, changes: ['notifications'] as const };
    return app.task(() => surely(write, isWritten), options);
  }

  scrollToTop() {
    const [first] = this.lists[this.shown].rows;
    // An empty list has no first row, and `inSight` is cleared.
    this.inSight = first && { key: keyOf(first) };
  }
}

/** Some have no identifier. */
export function keyOf({ id, title, text, createdAt }: Notification): string {
  // An empty identifier falls through to time, title and text; without a date, 'A' and 'b' give 'A
  // b', as the leading space is trimmed.
  return id || [createdAt?.getTime(), title, text].join(' ').trim();
}
