import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { fetchStudent, type StudentSummary } from '#session/students.ts';
import { readOrLeave } from '#shell/gone.tsx';
import { Loader } from '#state/loader.ts';
import type { Source } from '#state/reading.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { showReactors, toggleLike } from '../likes/likes';
import { changeOrDelete, confirmMessage, markRead } from '../message/message-actions';
import type { MessageThreadItem, StudentMessageDetail, Writing } from '../records';
import { deleteMessage, fetchMessage, fetchReplies } from '../requests';
import type { Look } from '../routes';
import { saveEditedReply, sendReply } from '../save';
import { isOwnMessage } from '../writer';
import type { AnswerRequests } from './answers';
import { Talk } from './talk';
import { changeAnswer } from './thread';
import { placeOfMessage } from './unsent';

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
  readonly talk: Talk;
  /** For a child whose class nobody has told: another page may change that of the app. */
  readonly #classroomId: string | undefined;
  #answersRead: number | undefined;

  constructor(
    readonly app: App,
    readonly look: Look,
    private readonly args: MessageThreadArgs,
    private readonly page: Layer<unknown>,
  ) {
    const { service, session } = app;
    this.#classroomId = session.classroom.ClassroomId;
    this.message = new Loader((id, signal) => {
      const title = t('Tin nhắn đã bị xóa');
      const reading = fetchMessage(service, id, signal);
      return readOrLeave(reading, { app, page, topic: 'messages', title });
    });
    // As the page before knows it, until it has been read.
    if (isWhole(args.argumentReminder)) this.message.value = args.argumentReminder;
    this.profile = new Loader((id, signal) => fetchStudent(service, id, signal));
    this.talk = new Talk(app, this.#requests(), {
      feature: 'Tin nhắn',
      onAnswer: () => this.markRead(),
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  #requests(): AnswerRequests {
    const { app, id } = this;
    return {
      place: placeOfMessage(id),
      topic: 'messages',
      read: (signal) => fetchReplies(app.service, id, signal),
      add: (written, rootId, entry) =>
        sendReply(app, this.student, written, { messageId: id, rootId }, entry),
      change: (written, rootId, old) =>
        saveEditedReply(app, this.student, written, { messageId: id, rootId }, old),
      remove: (answerId) => deleteMessage(app.service, answerId),
    };
  }

  async start() {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Xem chi tiết');
    const { argumentReminderReply: isToAnswer } = this.args;
    // At once: an iPhone brings up its keyboard for the tap, not for a reply that comes later.
    if (isToAnswer) this.talk.composer.open();
    await this.refresh();
    if (isToAnswer) this.talk.startTyping();
  }

  async refresh() {
    await Promise.all([
      // A notification may name the message alone, and that names the child.
      this.message.load(this.id).then(() => this.profile.load(this.student.studentId)),
      this.talk.answers.load(),
    ]);
    const { answers } = this.talk;
    // What else the same parents have written since is a message of its own, which isn't seen here.
    const isNew = answers.count() !== this.#answersRead;
    if (isNew && !this.message.failed && !answers.loaded.failed) await this.markRead();
  }

  get id(): string {
    return this.args.argumentReminder.id;
  }

  get shown(): StudentMessageDetail | undefined {
    return this.message.value;
  }

  get student(): StudentSummary {
    const known = this.args.argumentStudent;
    const studentId = known?.studentId || this.shown?.studentId || '';
    const read = Object.entries(this.profile.value ?? {}).filter(([, value]) => value);
    const classroomId = known?.classroomId ?? this.#classroomId;
    return { ...known, classroomId, ...Object.fromEntries(read), studentId };
  }

  get source(): Source {
    return this.shown ? this.talk.sourceBelow(this.message, this.refresh) : this.message;
  }

  get isOwn(): boolean {
    return !!this.shown && isOwnMessage(this.app.session, this.shown);
  }

  async confirm() {
    if (await confirmMessage(this.app, this.id)) await this.refresh();
  }

  async chooseAction(anchor: Element): Promise<void> {
    const { app, shown, student, talk } = this;
    const seen = talk.answers.count();
    const isAsSeen = async () => {
      await talk.answers.loaded.latest();
      return talk.answers.count() === seen;
    };
    if (shown && (await changeOrDelete(app, shown, student, anchor, isAsSeen))) this.page.close();
  }

  like() {
    const { app, message, shown } = this;
    return shown && toggleLike(app, shown, (change) => message.change(change));
  }

  likeReply(reply: MessageThreadItem) {
    return toggleLike(this.app, reply, (change) =>
      this.talk.answers.loaded.change((replies) => changeAnswer(replies, reply.id, change)),
    );
  }

  showLikes({ id }: Writing) {
    return showReactors(this.app, id);
  }

  private markRead() {
    this.#answersRead = this.talk.answers.count();
    return markRead(this.app, this.student.studentId, this.page);
  }
}

function isWhole(message: KnownMessage): message is StudentMessageDetail {
  return message.messageContent !== undefined;
}
