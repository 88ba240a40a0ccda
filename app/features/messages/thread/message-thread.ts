import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { fetchStudent } from '#features/students/requests.ts';
import type { Draft } from '#session/drafts.ts';
import type { StudentSummary } from '#session/students.ts';
import { Indicator } from '#state/indicator.ts';
import { Loader } from '#state/loader.ts';
import type { Source } from '#state/reading.ts';
import { changeAnswer } from '#state/thread.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import type { Photo } from '#ui/pictures/photo-address.ts';
import { showReactors, toggleLike } from '../likes/likes';
import {
  askToDelete,
  chooseMessageAction,
  confirmMessage,
  markRead,
} from '../message/message-actions';
import type { Attachment, MessageThreadItem, StudentMessageDetail, Writing } from '../records';
import { deleteMessage, fetchMessage, fetchReplies } from '../requests';
import type { Look } from '../routes';
import { saveEditedReply, sendReply } from '../save';
import { isOwnMessage, isOwnReply, titledName } from '../writer';
import { type AnswerRequests, Answers } from './answers';

/** A message as far as it is known: from a notification, only its id. */
type KnownMessage = Partial<StudentMessageDetail> & { id: string };

export interface MessageThreadArgs {
  argumentReminder: KnownMessage;
  argumentStudent?: StudentSummary;
  /** Opened to write an answer at once. */
  argumentReminderReply?: boolean;
}

/** What stands in the reply box. */
interface ReplyDraft {
  text: string;
  photo?: Attachment | undefined;
  /** The answer that is answered, or the own one that is changed. */
  replyTarget?: MessageThreadItem;
  editingReply?: MessageThreadItem;
}

/** One message with the answers to it, and the box for the next one. */
export class MessageThread {
  readonly message: Loader<string, StudentMessageDetail>;
  readonly profile: Loader<string, StudentSummary>;
  readonly answers: Answers;
  /** The answer to be scrolled to; a new object each time. */
  inSight: { key: string } | undefined = undefined;
  /** Puts the cursor into the reply box; a new object each time. */
  focus: object | undefined = undefined;
  readonly #draft: Draft<ReplyDraft>;
  #isOpen = true;

  constructor(
    readonly app: App,
    readonly look: Look,
    private readonly args: MessageThreadArgs,
    private readonly page: Layer<unknown>,
  ) {
    const { service } = app;
    this.message = new Loader((id, signal) => fetchMessage(service, id, signal));
    this.profile = new Loader((id, signal) => fetchStudent(service, id, signal));
    this.answers = new Answers(app, this.#requests());
    this.#draft = app.drafts.at(`answer to message ${this.id}`);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  #requests(): AnswerRequests {
    const { app, id } = this;
    const written = (answer: MessageThreadItem) => ({
      student: this.student,
      text: answer.messageContent,
      attachments: answer.attachments,
    });
    return {
      place: `message ${id}`,
      topic: 'messages',
      read: (signal) => fetchReplies(app.service, id, signal),
      add: (answer, rootId) => sendReply(app, { messageId: id, rootId }, written(answer)),
      change: (answer, rootId, old) =>
        saveEditedReply(app, { messageId: id, rootId }, old, written(answer)),
      remove: (answerId) => deleteMessage(app.service, answerId),
    };
  }

  async start() {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Xem chi tiết');
    await this.refresh();
    if (this.args.argumentReminderReply) this.focus = {};
  }

  async refresh() {
    const { studentId } = this.student;
    await Promise.all([
      this.message.load(this.id),
      this.answers.load(),
      studentId && this.profile.load(studentId),
    ]);
    if (!this.message.failed && !this.answers.loaded.failed) await this.markRead();
  }

  dispose() {
    this.#isOpen = false;
    this.answers.dispose();
  }

  get id(): string {
    return this.args.argumentReminder.id;
  }

  /** As the page before knows it, until it has been read. */
  get shown(): StudentMessageDetail | undefined {
    const { argumentReminder } = this.args;
    return this.message.value ?? (isWhole(argumentReminder) ? argumentReminder : undefined);
  }

  get student(): StudentSummary {
    const known = this.args.argumentStudent;
    const studentId = known?.studentId || this.shown?.studentId || '';
    return { ...known, ...this.profile.value, studentId };
  }

  /** The message shows before its answers, and stays when they can't be read. */
  get source(): Source {
    const { message, answers, refresh } = this;
    const loading = message.loading || answers.loaded.loading;
    const failed = message.failed ?? answers.loaded.failed;
    if (!this.shown) return message;
    return {
      state: loading ? 'refreshing' : 'end',
      loading,
      failed: failed && 'refreshing',
      indicator: noIndicator,
      refresh,
    };
  }

  get isOwn(): boolean {
    return !!this.shown && isOwnMessage(this.app.session, this.shown);
  }

  async confirm() {
    if (await confirmMessage(this.app, this.id)) await this.refresh();
  }

  async chooseAction(anchor: Element): Promise<void> {
    const action = await chooseMessageAction(this.app, anchor);
    if (action === 'edit') {
      await this.app.navigator.open('/reminderSend', {
        argumentStudent: this.student,
        ...(this.shown && { argumentReminder: this.shown }),
      });
    }
    if (action === 'delete' && (await askToDelete(this.app, this.id))) this.page.close();
  }

  like() {
    return this.shown && toggleLike(this.app, this.shown, this.message.change);
  }

  likeReply(reply: MessageThreadItem) {
    return toggleLike(this.app, reply, (change) =>
      this.answers.loaded.change((replies) => changeAnswer(replies, reply.id, change)),
    );
  }

  showLikes({ id }: Writing) {
    return showReactors(this.app, id);
  }

  get draft(): ReplyDraft {
    return this.#draft.content ?? { text: '' };
  }

  write(change: Partial<ReplyDraft>) {
    this.#draft.content = { ...this.draft, ...change };
  }

  attach(photo: Photo | undefined) {
    this.write({ photo: photo instanceof File ? { file: photo } : undefined });
  }

  logQuickReply() {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Phản hồi nhanh');
  }

  startReplyTo(replyTarget: MessageThreadItem) {
    this.#draft.content = { text: '', replyTarget };
    this.focus = {};
  }

  cancelReply() {
    this.#draft.content = undefined;
  }

  /** What can be done with an own answer. */
  async chooseReplyAction(reply: MessageThreadItem): Promise<void> {
    const { layers } = this.app;
    const action = await chooseOption(layers, {
      options: [
        { value: 'edit', label: t('Sửa phản hồi') },
        { value: 'delete', label: t('Xóa phản hồi') },
      ],
    });
    if (action === 'edit') this.startEditReply(reply);
    if (action !== 'delete') return;
    const isSure = await confirm(layers, {
      title: t('Xóa phản hồi'),
      message: t('Bạn có chắc chắn muốn xóa phản hồi không?'),
    });
    if (!isSure) return;
    await this.answers.remove(reply);
    await this.markRead();
  }

  private startEditReply(editingReply: MessageThreadItem) {
    const { messageContent: text, attachments } = editingReply;
    this.#draft.content = { text, photo: attachments[0], editingReply };
    this.focus = {};
  }

  async submitReply(): Promise<void> {
    const { text, photo, replyTarget, editingReply } = this.draft;
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Bình luận');
    this.#draft.content = undefined;
    const attachments = photo ? [photo] : [];
    if (editingReply) {
      const others = editingReply.attachments.slice(1);
      const changed = { messageContent: text, attachments: [...attachments, ...others] };
      await this.answers.change(editingReply, { ...editingReply, ...changed });
    } else {
      const answer = newReply(this.app, text, attachments);
      const sent = this.answers.add(answer, replyTarget);
      this.show(answer);
      await sent;
    }
    await this.markRead();
  }

  /** What is answered stays in sight beside the keyboard, which takes its time to come up. */
  startTyping() {
    setTimeout(() => {
      const { replyTarget, editingReply } = this.draft;
      this.show(replyTarget ?? editingReply ?? this.answers.rows.at(-1)?.reply);
    }, UNTIL_KEYBOARD);
  }

  private show(reply: MessageThreadItem | undefined) {
    if (reply) this.inSight = { key: reply.id };
  }

  isOwnReply(reply: MessageThreadItem): boolean {
    return isOwnReply(this.app.session, reply);
  }

  private markRead() {
    return markRead(this.app, this.student.studentId, () => this.#isOpen);
  }
}

const UNTIL_KEYBOARD = 500;
const noIndicator = new Indicator();

function isWhole(message: KnownMessage): message is StudentMessageDetail {
  return message.messageContent !== undefined;
}

function newReply(
  { session }: App,
  messageContent: string,
  attachments: readonly Attachment[],
): MessageThreadItem {
  const { teacher } = session;
  const now = new Date();
  return {
    id: `unsent ${now.getTime()} ${Math.random()}`,
    messageContent,
    attachments,
    avatarUrl: teacher.EmployeeAvatar,
    creatorId: teacher.EmployeeId,
    creatorFullName: titledName(teacher),
    creatorRoleName: teacher.Role?.RoleName,
    created: now,
    modified: now,
    loveCount: 0,
    isLove: false,
    answers: [],
  };
}
