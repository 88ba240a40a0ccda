/*
 * Holds the state behind the page for commenting on one child or several. The occasion, that is
 * classroom, day and kind, stays the same for the editor's life, while texts and photos live in a
 * WrittenComment that chooseChildren replaces as a whole. The criteria are loaded by start and
 * shared with each WrittenComment, which has no fields until they are there. Sending goes through
 * the written comment and closes the page with its result; leaving, or switching to entirely other
 * children, first asks if something unsent would be lost.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { CommentCriterion } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { isToday } from '#shell/today.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { ask } from '#ui/overlays/confirm.tsx';
import { attachPhotos } from '#ui/pictures/choose-photos.ts';
import { childrenTitle, leftOutText } from '../children-text';
import { DayPlan } from '../day-plan/day-plan';
import { logComments } from '../log-comments';
import { type Occasion, pickOneUncommented, pickUncommented } from '../pick-uncommented';
import { CommentCriterionKind, CommentStatus } from '../records';
import { readCriteria } from '../requests';
import type { Sent, WriteArgs } from '../routes';
import { Focus } from './focus';
import { WrittenComment } from './written-comment';

/**
 * Given to the photo picker along with the number already held, and shown by the page as the upper
 * end of its count.
 */
export const MOST_PHOTOS = 10;

/** Writes the comment on one child or several, or changes the one that is there. */
export class CommentEditor {
  readonly criteria: Loader<string, readonly CommentCriterion[]>;
  /**
   * Replaced, not refilled, when other children are chosen, so a view has to read it from the
   * editor on each render.
   */
  written: WrittenComment;
  focus = new Focus();
  private readonly occasion: Occasion;
  readonly #plan: DayPlan;

  constructor(
    readonly app: App,
    args: WriteArgs,
    private readonly page: Layer<Sent>,
  ) {
    const { argumentStudent: children, argumentComment } = args;
    const kind = args.argumentCommentCriteria ?? CommentCriterionKind.general;
    const { argumentClassroom: classroom = app.session.classroom } = args;
    this.occasion = { classroom, day: args.argumentDate ?? new Date(), kind };
    this.criteria = new Loader((_all, signal) => readCriteria(app, signal));
    this.written = new WrittenComment(app, children, this.occasion, this.criteria, argumentComment);
    this.#plan = new DayPlan(app);
    // Methods are bound because the page passes them bare as handlers. With deep off, only the
    // replacing of written or focus is tracked here; what changes inside them is made observable
    // by their own classes.
    makeAutoObservable<this, 'page' | 'occasion'>(
      this,
      { app: false, page: false, occasion: false },
      { autoBind: true, deep: false },
    );
  }

  start() {
    void this.criteria.load('');
    // That the comment before was sent would cover the first field of this one.
    const { toasts } = this.app;
    if (toasts.toast?.kind === 'success') toasts.close();
    if (this.occasion.kind !== CommentCriterionKind.general) {
      logComments(this.app, 'Nhận xét theo tiêu chí');
    }
  }

  get children(): readonly StudentSummary[] {
    return this.written.children;
  }

  get isNew(): boolean {
    return !this.written.comment;
  }

  /** Nothing for today's comment. */
  get otherDay(): string | undefined {
    const { day } = this.occasion;
    return isToday(day) ? undefined : formatDate(day, 'dd/MM');
  }

  async chooseChildren(): Promise<void> {
    const { app, occasion, written, isNew } = this;
    // Until the lookup has answered, an existing comment looks like none, and isNew would choose
    // the wrong picker. For several children the value is set at construction, so this passes at
    // once.
    if (!written.found.value) {
      return app.toasts.show('warning', t('Nhận xét của bé chưa tải xong, vui lòng thử lại'));
    }
    const pick = isNew ? pickUncommented : pickOneUncommented;
    const children = await pick(app, occasion, written.children);
    if (!children) return;
    const before = new Set(written.children.map(({ studentId }) => studentId));
    // A word on some children is not for the parents of entirely others.
    const goesAlong = children.some(({ studentId }) => before.has(studentId));
    // From children A and B to B and C the text goes along unasked; from A to C nobody is shared,
    // so unsent work needs consent first.
    if (!goesAlong && !(await this.mayLeave())) return;
    this.written = new WrittenComment(app, children, occasion, this.criteria);
    this.focus = new Focus();
    if (goesAlong) this.written.takeOver(written);
  }

  async addPhotos(): Promise<void> {
    const { app, written } = this;
    const held = written.photos.all.length;
    const files = await attachPhotos(app, { held, max: MOST_PHOTOS });
    if (files.length === 0) return;
    logComments(app, 'Thêm ảnh', files.length);
    written.photos.add(files);
  }

  showPlan() {
    logComments(this.app, 'Xem lịch hoạt động');
    logComments(this.app, 'Xem thực đơn');
    const { classroom, day } = this.occasion;
    const classroomId = this.children[0]?.classroomId ?? classroom.ClassroomId;
    return this.#plan.show({ classroomId, day });
  }

  async send(): Promise<void> {
    const { app, written } = this;
    if (!written.canSend) return;
    logComments(app, 'Lưu');
    // An error of the last attempt would hide that this one has worked.
    app.toasts.close();
    for (const { assistant } of written.fields) assistant.report();
    const sent = await app.task(written.save, { changes: ['comments'] });
    if (!sent) return;
    const key =
      sent.status === CommentStatus.commented ? 'commented_sent' : 'commented_waiting_approve';
    const text = t(key, { student: childrenTitle(sent.children) });
    // Compares objects, not ids: the receivers are filtered out of this same children array, so
    // identity holds.
    const leftOut = written.children.filter((child) => !sent.children.includes(child));
    app.toasts.show('success', leftOut.length > 0 ? `${text}. ${leftOutText(leftOut)}` : text);
    this.page.close(sent);
  }

  async mayClose(): Promise<boolean> {
    if (!(await this.mayLeave())) return false;
    // Comes only after the consent, as it empties the kept texts and the photos alike.
    this.written.forget();
    return true;
  }

  /** Asks where something isn't sent. */
  private async mayLeave(): Promise<boolean> {
    const { layers, session } = this.app;
    if (!this.written.isChanged) return true;
    const who = honorificFor(session.teacher.Gender).toLowerCase();
    const goesOn = await ask(layers, {
      title: 'Chưa gửi nhận xét',
      message: `Nhận xét sẽ mất nếu thoát khỏi giao diện, ${who} có muốn tiếp tục gửi?`,
      yes: 'Tiếp tục',
      no: t('cancel'),
    });
    // The question is whether to go on, so leaving takes an explicit no; any other result keeps
    // the page.
    return goesOn === false;
  }
}
