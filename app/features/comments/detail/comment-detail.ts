import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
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
  readonly found: Loader<{ studentId: string; day: Date }, { comment: DayComment | undefined }>;

  constructor(
    readonly app: App,
    private readonly args: DetailArgs,
  ) {
    this.date = args.argumentDate ?? new Date();
    this.found = new Loader(async (of, signal) => ({
      comment: await fetchCommentByDate(app.service, of, signal),
    }));
    makeAutoObservable<this, 'args'>(
      this,
      { app: false, args: false, found: false },
      { autoBind: true },
    );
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
    return this.found.value?.comment;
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

  async approve(): Promise<void> {
    const { app, child, comment, date } = this;
    if (!comment || !this.canApprove) return;
    logComments(app, 'Lưu');
    const work = () => approveComment(app.service, child, date, comment).then(() => true);
    if (!(await app.task(work, { changes: ['comments'] }))) return;
    const student = child.nickName || child.fullName || '';
    app.toasts.show('success', t('commented_sent', { student }));
    this.found.change((found) => ({ ...found, comment: { ...comment, approved: true } }));
    await this.refresh();
  }
}
