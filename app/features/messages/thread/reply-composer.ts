import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { randomId } from '#service/random-id.ts';
import type { Draft } from '#session/drafts.ts';
import { choosePhotos } from '#ui/pictures/choose-photos.ts';
import type { MessageThreadItem } from '../records';
import { uploadForReply } from '../save';
import { titledName } from '../writer';
import { WritingEdits } from '../writing-edits';
import { type Unsent, unsentAt } from './unsent';

/**
 * What the teacher writes below a thread, until the service has it. The last answer begun stands in
 * the box; once it is sent or given up, the one before is there again.
 */
export class ReplyComposer {
  /** Puts the cursor into the box; a new object each time. */
  focus: object | undefined = undefined;
  readonly #unsent: Draft<readonly Unsent[]>;
  readonly #written = new Map<string, WritingEdits<MessageThreadItem>>();

  constructor(
    private readonly app: App,
    /** Names what is answered. */
    place: string,
    /** An answer as the service has it. */
    private readonly find: (id: string) => MessageThreadItem | undefined,
  ) {
    this.#unsent = unsentAt(app, place);
    makeAutoObservable<this, 'find'>(this, { find: false }, { autoBind: true, deep: false });
    this.unsent = this.#unsent.content ?? [];
  }

  private get unsent(): readonly Unsent[] {
    return this.#unsent.content ?? [];
  }

  /** One is always in the box: at least the next answer to the message itself. */
  private set unsent(unsent: readonly Unsent[]) {
    const isWriting = unsent.some(({ state }) => !state);
    this.#unsent.content = isWriting ? unsent : [...unsent, { id: randomId() }];
  }

  get current(): Unsent {
    return this.unsent.findLast(({ state }) => !state) as Unsent;
  }

  get box(): WritingEdits<MessageThreadItem> {
    return this.written(this.current);
  }

  /** Those that are on their way, or could not be sent. */
  get sent(): readonly Unsent[] {
    return this.unsent.filter(({ state }) => state);
  }

  /** The words and pictures of an answer. */
  written({ id, old }: Unsent): WritingEdits<MessageThreadItem> {
    const known = this.#written.get(id);
    if (known) return known;
    const held = () => this.find(id) ?? old;
    const written = new WritingEdits(this.app, `answer ${id}`, uploadForReply, held);
    this.#written.set(id, written);
    return written;
  }

  async choosePhoto() {
    const [photo] = await choosePhotos(this.app);
    if (photo) this.attach(photo);
  }

  /** The box has room for one. */
  attach(photo: File | undefined) {
    const { photos } = this.box;
    if (photos.all.length > 0) photos.remove(photos.all.length - 1);
    if (photo) photos.add([photo]);
  }

  open() {
    this.focus = {};
  }

  startReplyTo(target: MessageThreadItem) {
    const begun = this.unsent.find((one) => !one.state && one.target?.id === target.id);
    this.begin(begun ?? { id: randomId(), target });
  }

  startEdit(old: MessageThreadItem) {
    this.begin({ id: old.id, old });
  }

  /** Puts an answer into the box, also one that could not be sent. */
  begin(next: Unsent) {
    // She needn't come back to what is still empty.
    const others = this.unsent.filter((one) => one.state || this.written(one).isChanged);
    this.unsent = [...others.filter(({ id }) => id !== next.id), { ...next, state: undefined }];
    this.open();
  }

  cancel() {
    this.drop(this.current);
  }

  mark({ id }: Unsent, change: Partial<Unsent>) {
    this.unsent = this.unsent.map((one) => (one.id === id ? { ...one, ...change } : one));
  }

  /** It is given up, or the service has it. */
  drop(one: Unsent) {
    this.written(one).clear();
    this.#written.delete(one.id);
    this.unsent = this.unsent.filter(({ id }) => id !== one.id);
  }

  /** As the thread shows it, before the service has it. */
  answerOf(one: Unsent): MessageThreadItem {
    const { teacher } = this.app.session;
    const { text, photos } = this.written(one);
    const byHer = {
      avatarUrl: teacher.EmployeeAvatar,
      creatorId: teacher.EmployeeId,
      creatorFullName: titledName(teacher),
      creatorRoleName: teacher.Role?.RoleName,
      created: undefined,
      modified: undefined,
      loveCount: 0,
      isLove: false,
      answers: [],
    };
    return {
      ...(one.old ?? byHer),
      id: one.id,
      messageContent: text,
      attachments: photos.all.map((photo) =>
        photo instanceof File ? { file: photo } : { AttachmentUrl: photo },
      ),
    };
  }
}
