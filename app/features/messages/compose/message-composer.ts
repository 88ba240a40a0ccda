/*
 * Holds a message while it is written and brings it to the service. `written` keeps the text and
 * photos as a draft, and `#latest` keeps the message being changed; whether that one has a value
 * decides in `send` between adding and changing. Both ways run as one task, and only its success
 * empties the draft and closes the page, so a failed attempt loses nothing. `start` has to be
 * called after construction to load the current state of a message that is changed.
 */
import { isSameSecond } from 'date-fns';
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { attachPhotos, type PhotoSource } from '#ui/pictures/choose-photos.ts';
import { WritingAssistant } from '#ui/writing/assistant/writing-assistant.ts';
import { readAgain } from '../message/message-actions';
import type { StudentMessageDetail } from '../records';
import { fetchMessage, fetchStudentMessages } from '../requests';
import { type Look, messageRoutes } from '../routes';
import { saveEditedReminder, sendNewReminder, uploadForMessage } from '../save';
import type { StudentSearchArgs } from '../search/student-search';
import { isOwnMessage, titleOf } from '../writer';
import { WritingEdits, type Written } from '../writing-edits';

/** With the class among whose children another one can be chosen. */
export interface ComposerArgs extends StudentSearchArgs {
  argumentStudent: StudentSummary;
  /** A message to be changed. */
  argumentReminder?: StudentMessageDetail;
}

const MOST_PHOTOS = 5;
/** The service needs a moment until the lists have the new message. */
const UNTIL_COUNTED = 500;

/**
 * A message to the parents of one child: a new one, or one of hers that the teacher changes. What
 * they have written counts as read on the page that shows it, not here.
 */
export class MessageComposer {
  readonly written: WritingEdits<StudentMessageDetail>;
  readonly assistant: WritingAssistant;
  readonly #latest: Loader<string, StudentMessageDetail>;

  constructor(
    readonly app: App,
    readonly look: Look,
    private readonly args: ComposerArgs,
    private readonly page: Layer<boolean>,
  ) {
    this.#latest = new Loader((id, signal) => fetchMessage(app.service, id, signal));
    const { argumentReminder: old, argumentStudent: student } = args;
    // The message handed over shows at once and stays until `start` has loaded it anew. It is set
    // before `written` is made, which reads it through `edited`.
    this.#latest.value = old;
    // Names the draft. A change and a new message to the same child get different names, so
    // neither text ends up in the other; opening the same child again leads back to the same
    // draft.
    const place = old ? `change of message ${old.id}` : `message to ${student.studentId}`;
    this.written = new WritingEdits(app, place, uploadForMessage, () => this.edited);
    this.assistant = new WritingAssistant(app, {
      read: () => this.written.text,
      write: this.written.write,
    });
    // `autoBind` is needed because methods are passed on bare, such as `sendNew` and `findSent` to
    // `written.add`, or `send` to a button.
    makeAutoObservable(this, { written: false }, { autoBind: true, deep: false });
  }

  /**
   * Does nothing for a new message, as there is none to load.
   */
  start() {
    const { argumentReminder } = this.args;
    return argumentReminder && this.#latest.load(argumentReminder.id);
  }

  get student(): StudentSummary {
    return this.args.argumentStudent;
  }

  /** The message that is changed. */
  get edited(): StudentMessageDetail | undefined {
    return this.#latest.value;
  }

  async addPhotos(from: PhotoSource) {
    const { photos } = this.written;
    // Photos already held count towards the limit: with 3 of them, 2 more make up the 5.
    const held = photos.all.length;
    photos.add(await attachPhotos(this.app, { held, max: MOST_PHOTOS, from }));
  }

  get canSend(): boolean {
    const { text, isChanged } = this.written;
    return text !== '' && isChanged;
  }

  async send() {
    // `edited` is read once, so the way taken stays the same even if `#latest` changes while the
    // task runs.
    const { app, edited, student, written } = this;
    if (!this.canSend) return;
    app.analytics.log('Tương tác', 'Tin nhắn', edited ? 'Sửa' : 'Thêm');
    const write = async () => {
      // `findSent` answers whether a message whose reply got lost has arrived after all, so that
      // it isn't sent twice.
      if (!edited) await written.add(this.sendNew, this.findSent);
      else {
        const take = (message: StudentMessageDetail) => this.#latest.change(() => message);
        const read = () => readAgain(app, edited.id).then(take);
        // By the time of saving, `read` may have put a newer state into `#latest`; that one is the
        // base of the change, not the one from the start of `send`.
        const save = (content: Written) =>
          saveEditedReminder(app, student, content, this.edited ?? edited);
        take(await written.change(read, save));
      }
      // Waited for inside the task, so that the task isn't finished before the lists can have the
      // message.
      await new Promise((resolve) => setTimeout(resolve, UNTIL_COUNTED));
      return true;
    };
    // Without a result the task has failed: the draft and the page stay as they are for another
    // try.
    if (!(await app.task(write, { changes: ['messages'] }))) return;
    if (!edited) this.assistant.report();
    written.clear();
    const name = formatNameWithDetail(student.fullName, student.nickName);
    const title = titleOf(app.session.teacher);
    const text = `Tin nhắn của ${title} đã được gửi đến ${t('parents_of', { name })}`;
    app.toasts.show('success', text);
    this.page.close(true);
  }

  private sendNew(written: Written, entry: Entry) {
    return sendNewReminder(this.app, this.student, written, entry);
  }

  /**
   * Takes a message as the one sent if it is her own and its start lies in the same second as the
   * entry. For an entry of 10:15:30.400, a start at 10:15:30.000 fits and one at 10:15:31.000
   * doesn't. Only the ten newest are looked at.
   */
  private async findSent(_: Written, { time }: Entry): Promise<StudentMessageDetail | undefined> {
    const { service, session } = this.app;
    const page = { skip: 0, take: 10 };
    const newest = await fetchStudentMessages(service, this.student.studentId, page);
    return newest.find(
      (message) =>
        isOwnMessage(session, message) &&
        message.startDate !== undefined &&
        isSameSecond(message.startDate, time),
    );
  }

  /** The message to the first child stays where it is. */
  async chooseOther(): Promise<void> {
    const { navigator } = this.app;
    const { recipient, compose } = messageRoutes[this.look];
    const student = await navigator.open(recipient, this.args);
    // Closing the search without a choice leaves the teacher on this page. Otherwise the class to
    // choose from is passed on, so the next composer searches among the same children.
    if (student) await navigator.open(compose, { ...this.args, argumentStudent: student });
  }
}
