import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import type { Photo } from '#ui/pictures/photo-address.ts';
import type { Attachment, MessageThreadItem } from '../records';
import { titledName } from '../writer';

/** The answer that is answered, or the own one that is changed. */
interface About {
  replyTarget?: MessageThreadItem | undefined;
  editingReply?: MessageThreadItem | undefined;
}

interface ReplyDraft extends About {
  text: string;
  photo?: Attachment | undefined;
  /** What she was writing when she began this. It comes back once this is sent or given up. */
  before?: ReplyDraft | undefined;
}

/** What stands in the reply box below a thread. */
export class ReplyComposer {
  /** Puts the cursor into the box; a new object each time. */
  focus: object | undefined = undefined;
  readonly #draft: Draft<ReplyDraft>;

  constructor(
    private readonly app: App,
    /** Names what is answered. */
    place: string,
  ) {
    this.#draft = app.drafts.at(`answer to ${place}`);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get draft(): ReplyDraft {
    return this.#draft.content ?? { text: '' };
  }

  write(text: string) {
    this.#draft.content = { ...this.draft, text };
  }

  attach(photo: Photo | undefined) {
    const attachment = photo instanceof File ? { file: photo } : undefined;
    this.#draft.content = { ...this.draft, photo: attachment };
  }

  open() {
    this.focus = {};
  }

  startReplyTo(replyTarget: MessageThreadItem) {
    if (this.draft.replyTarget?.id !== replyTarget.id) this.begin({ text: '', replyTarget });
    this.open();
  }

  /** An answer that was sent, or that could not be. */
  startEdit(answer: MessageThreadItem, about: About = { editingReply: answer }) {
    const { messageContent: text, attachments } = answer;
    this.begin({ text, photo: attachments[0], ...about });
    this.open();
  }

  private begin(next: ReplyDraft) {
    const { draft } = this;
    this.#draft.content = { ...next, before: isTouched(draft) ? draft : draft.before };
  }

  cancel() {
    this.#draft.content = this.draft.before;
  }

  /** Empties the box and gives what stood in it, as an answer. */
  take() {
    const { text: messageContent, photo, replyTarget, editingReply } = this.draft;
    this.cancel();
    const attachments = photo ? [photo] : [];
    if (!editingReply) {
      return { answer: this.newReply(messageContent, attachments), replyTarget };
    }
    // The box shows the first picture only.
    const others = editingReply.attachments.slice(1);
    const answer = { ...editingReply, messageContent, attachments: [...attachments, ...others] };
    return { answer, editingReply };
  }

  private newReply(messageContent: string, attachments: readonly Attachment[]): MessageThreadItem {
    const { teacher } = this.app.session;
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
}

function isTouched({ text, photo, editingReply }: ReplyDraft): boolean {
  const { messageContent = '', attachments = [] } = editingReply ?? {};
  return text !== messageContent || photo !== attachments[0];
}
