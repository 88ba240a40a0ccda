/*
 * Holds the state behind the page of one child's comment on one day. The found loader is the
 * single source: comment and canApprove are derived from it, and edit and approve work on what it
 * holds. Approving reads the comment afresh first and goes on only if its content is still what
 * was on the page.
 */
import { compareStructural as isSame, makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { isManager } from '#session/roles.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { logComments } from '../log-comments';
import type { DayComment } from '../records';
import { fetchCommentByDate } from '../requests';
import type { DetailArgs } from '../routes';
import { approveComment } from '../save';

/** The comment on one child on one day, to read, change and approve. */
export class CommentDetail {
  readonly date: Date;
  readonly found: Loader<{ studentId: string; day: Date }, DayComment | null>;

  constructor(
    readonly app: App,
    private readonly args: DetailArgs,
  ) {
    // Settled once, so a page left open past midnight keeps loading and approving the same day.
    this.date = args.argumentDate ?? new Date();
    // The loader tells null, no comment on that day, from undefined, nothing loaded; the comment
    // getter makes both undefined.
    this.found = new Loader((of, signal) => fetchCommentByDate(app.service, of, signal));
    // With autoBind the page can hand edit and approve over as bare click handlers. Without deep,
    // only replacing the loaded comment is noticed, not a change inside it.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    logComments(this.app, 'Xem');
    return this.refresh();
  }

  refresh() {
    return this.found.load({ studentId: this.child.studentId, day: this.date });
  }

  get child(): StudentSummary {
    return this.args.argumentStudent;
  }

  get comment(): DayComment | undefined {
    return this.found.value ?? undefined;
  }

  get canApprove(): boolean {
    const { login } = this.app.session;
    return !!this.comment && !this.comment.approved && isManager(login.User?.Roles?.[0]);
  }

  async edit(): Promise<void> {
    const { args, child, comment } = this;
    await this.app.navigator.open('/facility-management/writeComment', {
      ...args,
      argumentStudent: [child],
      ...(comment && { argumentComment: comment }),
    });
  }

  /** Approves what she has read. What the teacher has corrected since shows first. */
  async approve(): Promise<void> {
    // "read" is taken before anything is awaited, because found may hold a newer comment by the
    // time of the comparison.
    const { app, child, comment: read, date, found } = this;
    if (!read || !this.canApprove) return;
    logComments(app, 'Lưu');
    const work = async () => {
      const now = await found.latest();
      if (!now || !isSame(contentOf(now), contentOf(read))) throw new Overtaken();
      // Someone else has approved the same content meanwhile: that counts as success and nothing
      // is sent.
      if (now.approved) return true;
      const approve = () => approveComment(app.service, child, date, now).then(() => true);
      // The second function answers, by a fresh look, whether the approval is in place when the
      // first leaves that open.
      return surely(approve, async () => (await found.latest())?.approved);
    };
    if (!(await app.task(work, { changes: ['comments'] }))) return;
    const student = child.nickName || child.fullName || '';
    app.toasts.show('success', t('commented_sent', { student }));
    // Marks it approved at once, so canApprove turns false before the refresh below has its
    // answer.
    found.change((comment) => comment && { ...comment, approved: true });
    await this.refresh();
  }
}

/** What the parents would get. An address of a picture may be another one each time. */
function contentOf({ lines, images }: DayComment) {
  // Lines are compared whole and pictures by FileId only, both in order, so a swapped picture
  // counts as a change but a renewed address does not.
  return [lines, images.map(({ FileId }) => FileId)];
}
