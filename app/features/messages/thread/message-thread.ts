import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { fetchStudent } from '#features/students/requests.ts';
import type { StudentSummary } from '#session/students.ts';
import { Indicator } from '#state/indicator.ts';
import { Loader } from '#state/loader.ts';
import type { Source } from '#state/reading.ts';
import { changeAnswer } from '#state/thread.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { showReactors, toggleLike } from '../likes/likes';
import {
  askToDelete,
  chooseMessageAction,
  confirmMessage,
  markRead,
} from '../message/message-actions';
import type { MessageThreadItem, StudentMessageDetail, Writing } from '../records';
import { deleteMessage, fetchMessage, fetchReplies } from '../requests';
import type { Look } from '../routes';
import { saveEditedReply, sendReply } from '../save';
import { isOwnMessage, isOwnReply } from '../writer';
import { type AnswerRequests, Answers } from './answers';
import { ReplyComposer } from './reply-composer';

/** A message as far as it is known: from a notification, only its id. */
type KnownMessage = Partial<StudentMessageDetail> & { id: string };

export interface MessageThreadArgs {
  argumentReminder: KnownMessage;
  argumentStudent?: StudentSummary;
  /** Opened to write an answer at once. */
  argumentReminderReply?: boolean;
}

/** One message with the answers to it, and the box for the next one. */
export class MessageThread {
  readonly message: Loader<string, StudentMessageDetail>;
  readonly profile: Loader<string, StudentSummary>;
  readonly answers: Answers;
  readonly composer: ReplyComposer;
  /** The answer to be scrolled to; a new object each time. */
  inSight: { key: string } | undefined = undefined;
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
    this.composer = new ReplyComposer(app, `message ${this.id}`);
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
    if (this.args.argumentReminderReply) this.composer.open();
  }

  async refresh() {
    await Promise.all([
      // A notification may name the message alone, and that names the child.
      this.message.load(this.id).then(() => this.profile.load(this.student.studentId)),
      this.answers.load(),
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
    const read = Object.entries(this.profile.value ?? {}).filter(([, value]) => value);
    return { ...known, ...Object.fromEntries(read), studentId };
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
    const { app, message, shown } = this;
    return shown && toggleLike(app, shown, (change) => message.change(change));
  }

  likeReply(reply: MessageThreadItem) {
    return toggleLike(this.app, reply, (change) =>
      this.answers.loaded.change((replies) => changeAnswer(replies, reply.id, change)),
    );
  }

  showLikes({ id }: Writing) {
    return showReactors(this.app, id);
  }

  editUnsent(id: string) {
    const { answer, ...about } = this.answers.takeBack(id) ?? {};
    if (answer) this.composer.startEdit(answer, about);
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
    if (action === 'edit') this.composer.startEdit(reply);
    if (action !== 'delete') return;
    const isSure = await confirm(layers, {
      title: t('Xóa phản hồi'),
      message: t('Bạn có chắc chắn muốn xóa phản hồi không?'),
    });
    if (!isSure) return;
    await this.answers.remove(reply);
    await this.markRead();
  }

  logQuickReply() {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Phản hồi nhanh');
  }

  async submitReply(): Promise<void> {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Bình luận');
    const { answer, replyTarget, editingReply } = this.composer.take();
    const sent = editingReply
      ? this.answers.change(editingReply, answer)
      : this.answers.add(answer, replyTarget);
    this.show(answer);
    await sent;
    await this.markRead();
  }

  /** What is answered stays in sight beside the keyboard, which takes its time to come up. */
  startTyping() {
    setTimeout(() => {
      const { replyTarget, editingReply } = this.composer.draft;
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
