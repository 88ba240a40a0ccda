import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { attachPhotos } from '#ui/pictures/picker/choose-photos.tsx';
import { WritingAssistant } from '#ui/writing/assistant/writing-assistant.ts';
import type { Attachment, StudentMessageDetail } from '../records';
import { fetchMessage, fetchStudentMessages, markStudentMessagesRead } from '../requests';
import { type Look, messageRoutes } from '../routes';
import { isSaved, saveEditedReminder, sendNewReminder } from '../save';
import { isOwnMessage, titleOf } from '../writer';

export interface ComposerArgs {
  argumentStudent: StudentSummary;
  /** A message to be changed. */
  argumentReminder?: StudentMessageDetail;
}

interface Text {
  text: string;
  attachments: readonly Attachment[];
  /** When it was last sent, without an answer so far. */
  sentAt?: Date;
}

const MOST_PHOTOS = 5;
/** The service needs a moment until it counts the new message. */
const UNTIL_COUNTED = 500;

/** A message to the parents of one child: a new one, or one of hers that the teacher changes. */
export class MessageComposer {
  readonly #draft: Draft<Text>;
  readonly assistant: WritingAssistant;

  constructor(
    readonly app: App,
    readonly look: Look,
    private readonly args: ComposerArgs,
    private readonly page: Layer<boolean>,
  ) {
    const { edited, student } = this;
    const place = edited ? `change of message ${edited.id}` : `message to ${student.studentId}`;
    this.#draft = app.drafts.at(place);
    this.assistant = new WritingAssistant(app, {
      read: () => this.text,
      write: (text) => this.write(text),
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get student(): StudentSummary {
    return this.args.argumentStudent;
  }

  get edited(): StudentMessageDetail | undefined {
    return this.args.argumentReminder;
  }

  private get before(): Text {
    return { text: this.edited?.messageContent ?? '', attachments: this.edited?.attachments ?? [] };
  }

  private get written(): Text {
    return this.#draft.content ?? this.before;
  }

  private change(change: Partial<Text>) {
    this.#draft.content = { ...this.written, ...change };
  }

  get text() {
    return this.written.text;
  }

  write(text: string) {
    this.change({ text });
  }

  get attachments() {
    return this.written.attachments;
  }

  async addPhotos(source: 'library' | 'camera') {
    const held = this.attachments.length;
    this.attach(await attachPhotos(this.app, source, { held, max: MOST_PHOTOS }));
  }

  attach(files: readonly File[]) {
    this.change({ attachments: [...this.attachments, ...files.map((file) => ({ file }))] });
  }

  removePhoto(place: number) {
    this.change({ attachments: this.attachments.toSpliced(place, 1) });
  }

  get canSend(): boolean {
    const { text, attachments } = this;
    if (!text.trim()) return false;
    return (
      !this.edited || text !== this.before.text || !sameItems(attachments, this.before.attachments)
    );
  }

  async send() {
    const { app, edited, student } = this;
    if (!this.canSend) return;
    app.analytics.log('Tương tác', 'Tin nhắn', edited ? 'Sửa' : 'Thêm');
    const write = async () => {
      await this.save();
      await new Promise((resolve) => setTimeout(resolve, UNTIL_COUNTED));
      // It has been sent, read or not.
      await markStudentMessagesRead(app.service, student.studentId).catch(console.debug);
      return true;
    };
    if (!(await app.task(write, { changes: ['messages'] }))) return;
    if (!edited) this.assistant.report();
    this.#draft.content = undefined;
    const name = formatNameWithDetail(student.fullName, student.nickName);
    const title = titleOf(app.session.teacher);
    const text = `Tin nhắn của ${title} đã được gửi đến ${t('parents_of', { name })}`;
    app.toasts.show('success', text);
    this.page.close(true);
  }

  private async save() {
    const { app, student, text, attachments } = this;
    const written = { student, text, attachments };
    const there = await this.findSent();
    const wanted = { messageContent: text, attachments };
    if (there && isSaved(there, wanted, this.before.attachments)) return;
    const sentAt = new Date();
    this.change({ sentAt });
    const old = there ?? this.edited;
    await (old ? saveEditedReminder(app, old, written) : sendNewReminder(app, written, sentAt));
  }

  /** The message as the service has it after an earlier attempt, of which only the reply got lost. */
  private async findSent(): Promise<StudentMessageDetail | undefined> {
    const { sentAt } = this.written;
    const { service, session } = this.app;
    if (!sentAt) return undefined;
    if (this.edited) return fetchMessage(service, this.edited.id);
    const second = (date?: Date) => Math.floor(Number(date) / 1000);
    const newest = await fetchStudentMessages(service, this.student.studentId, {
      skip: 0,
      take: 10,
    });
    return newest.find(
      (message) => isOwnMessage(session, message) && second(message.startDate) === second(sentAt),
    );
  }

  /** The message to the first child stays where it is. */
  async chooseOther(): Promise<void> {
    const { navigator } = this.app;
    const { recipient, compose } = messageRoutes[this.look];
    const student = await navigator.open(recipient, {});
    if (student) await navigator.open(compose, { argumentStudent: student });
  }
}

function sameItems<Item>(some: readonly Item[], others: readonly Item[]): boolean {
  return some.length === others.length && some.every((item, place) => item === others[place]);
}
