/*
 * Holds the messages about one child for the page and its cards, and carries out what is tapped
 * there. Rows come page by page from the service, and a load that succeeds is followed by marking
 * the child's messages as read. Likes change the loaded rows in place of a new read, while
 * confirming and deleting read the list again. The filter decides both what is loaded and whether
 * anything counts as seen.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import type { StudentSummary } from '#session/students.ts';
import { PagedList } from '#state/paged-list.ts';
import type { Layer } from '#ui/layers.ts';
import { showReactors, toggleLike } from '../likes/likes';
import { changeOrDelete, confirmMessage, markRead } from '../message/message-actions';
import { MessageReadFilter, type StudentMessageRow, type Writing } from '../records';
import { fetchStudentMessages } from '../requests';
import { type Look, messageRoutes } from '../routes';

export interface StudentMessagesArgs {
  argumentStudent: StudentSummary;
}

/** All messages about one child, the newest first. */
export class StudentMessages {
  readonly rows: PagedList<MessageReadFilter, StudentMessageRow>;
  readFilter: MessageReadFilter = MessageReadFilter.all;

  constructor(
    readonly app: App,
    readonly look: Look,
    private readonly args: StudentMessagesArgs,
    private readonly page: Layer<unknown>,
  ) {
    this.rows = new PagedList({
      key: ({ id }) => id,
      take: 10,
      read: async (filter: MessageReadFilter, page, signal) =>
        // What this page shows has been read.
        filter === MessageReadFilter.notRead
          ? []
          : fetchStudentMessages(app.service, this.student.studentId, page, signal),
    });
    // Binding lets the pages hand over methods such as `filter` on their own. Without deep
    // observation a change inside a row goes unnoticed, so rows have to be replaced through
    // `rows.change`.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    return this.refresh();
  }

  /**
   * The filter is looked at again after the load, so a switch to unread while it ran also keeps
   * the messages unmarked. A failed load shows in `rows.failed` and leaves them unmarked as well.
   */
  async refresh() {
    await this.rows.load(this.readFilter);
    // Below "unread" nothing shows, so nothing that comes has been seen.
    if (this.rows.failed || this.readFilter === MessageReadFilter.notRead) return;
    await markRead(this.app, this.student.studentId, this.page);
  }

  get student(): StudentSummary {
    return this.args.argumentStudent;
  }

  filter(readFilter: MessageReadFilter) {
    this.readFilter = readFilter;
    void this.refresh();
  }

  async open(message: StudentMessageRow, { toReply = false } = {}): Promise<void> {
    await this.app.navigator.open(messageRoutes[this.look].detail, {
      argumentReminder: message,
      argumentStudent: this.student,
      argumentReminderReply: toReply,
    });
  }

  async confirm({ id }: StudentMessageRow): Promise<void> {
    if (await confirmMessage(this.app, id)) await this.rows.refresh();
  }

  async chooseAction(message: StudentMessageRow, anchor: Element): Promise<void> {
    // Tells whether the message still has as many answers as when the menu was opened: seen with 0
    // and now at 1, it gives false. The refresh reports failure through `failed`, so the error is
    // thrown here; otherwise the old rows would be compared with themselves and pass.
    const isAsSeen = async () => {
      await this.rows.refresh();
      if (this.rows.failed) throw new ServiceError('unreachable');
      const now = this.rows.rows.find(({ id }) => id === message.id);
      return now?.replyCount === message.replyCount;
    };
    const isGone = await changeOrDelete(this.app, message, this.student, anchor, isAsSeen);
    // The row goes just when the message is really gone; after an edit or a cancelled menu it
    // stays.
    if (isGone) this.rows.remove(message.id);
  }

  like(message: StudentMessageRow) {
    // The change is applied by id to the rows of that moment, so it also fits a list that was read
    // again meanwhile. Without such a row nothing happens.
    return toggleLike(this.app, message, (change) =>
      this.rows.change((rows) => rows.map((row) => (row.id === message.id ? change(row) : row))),
    );
  }

  likeReply(reply: Writing) {
    // The answer sits inside its message, so the row around it is copied as well. Once another
    // answer has become the latest, no row matches and the list stays as it is.
    return toggleLike(this.app, reply, (change) =>
      this.rows.change((rows) =>
        rows.map((row) =>
          row.latestReply?.id === reply.id ? { ...row, latestReply: change(row.latestReply) } : row,
        ),
      ),
    );
  }

  showLikes({ id }: Writing) {
    return showReactors(this.app, id);
  }
}
