import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Entry, surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import type { Topic } from '#state/changes.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import type { MessageThreadItem } from '../records';
import { isOwnReply } from '../writer';
import type { Written } from '../writing-edits';
import { ReplyComposer } from './reply-composer';
import { addAnswer, changeAnswer, flattenThread, rootOf, type ThreadRow } from './thread';
import type { AnswerAttempt, Unsent } from './unsent';

/** Where answers are read and written, for one message. */
export interface AnswerRequests {
  /** Names the message among all things that can be answered. */
  place: string;
  topic: Topic;
  read: (signal?: AbortSignal) => Promise<readonly MessageThreadItem[]>;
  /** `rootId` names the first answer of the thread in which this one stands. */
  add: (written: Written, rootId: string | undefined, entry: Entry) => Promise<MessageThreadItem>;
  change: (
    written: Written,
    rootId: string | undefined,
    old: MessageThreadItem,
  ) => Promise<MessageThreadItem>;
  remove: (id: string) => Promise<void>;
}

export interface AnswerRow extends ThreadRow {
  /** Absent once the service has it. */
  unsent: Unsent | undefined;
}

/**
 * The answers below a message. What the teacher writes shows at once and stays until the service has
 * it, whatever is read meanwhile, and also when the page is closed.
 */
export class Answers {
  readonly loaded: Loader<string, readonly MessageThreadItem[]>;
  readonly composer: ReplyComposer;
  private removing: readonly string[] = [];
  #lastSent: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly app: App,
    private readonly requests: AnswerRequests,
  ) {
    this.loaded = new Loader((_place, signal) => requests.read(signal));
    this.composer = new ReplyComposer(app, requests.place, (id) => this.find(id));
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async load() {
    const { app, composer, loaded, requests } = this;
    await loaded.load(requests.place);
    for (const one of composer.sent) {
      if (one.state !== 'failed' || !one.attempt || !this.arrived(one.attempt)) continue;
      composer.drop(one);
      app.toasts.closeAbout(keyOf(one));
    }
  }

  /** From top to bottom, with what is on its way. */
  get rows(): AnswerRow[] {
    const unsent = new Map(this.composer.sent.map((one) => [one.id, one]));
    return flattenThread(this.shown).map((row) => ({ ...row, unsent: unsent.get(row.reply.id) }));
  }

  private get shown(): readonly MessageThreadItem[] {
    const { loaded, composer, removing } = this;
    const all = composer.sent.reduce(
      (replies, one) => put(replies, composer.answerOf(one), one),
      loaded.value ?? [],
    );
    return removing.reduce((replies, id) => changeAnswer(replies, id, () => undefined), all);
  }

  /** As the service has it. */
  private find(id: string): MessageThreadItem | undefined {
    return this.all.find((reply) => reply.id === id);
  }

  private get all(): MessageThreadItem[] {
    return flattenThread(this.loaded.value ?? []).map(({ reply }) => reply);
  }

  /** How many the service has, of all or below one of them. */
  count(id?: string): number {
    const top = id === undefined ? this.loaded.value : this.find(id)?.answers;
    return flattenThread(top ?? []).length;
  }

  /** Takes an answer away with all below it, unless somebody has answered it since. */
  async remove({ id }: MessageThreadItem) {
    const { app, loaded, requests } = this;
    const seen = this.count(id);
    const isGone = async () => {
      await loaded.latest();
      return !this.find(id);
    };
    const remove = async () => {
      await loaded.latest();
      if (this.count(id) > seen) throw new Overtaken();
      await requests.remove(id);
    };
    const write = async () => {
      await surely(remove, isGone);
      loaded.change((replies) => changeAnswer(replies, id, () => undefined));
    };
    this.hide(id, true);
    await app.task(write, { key: keyOf({ id }), changes: [requests.topic] });
    this.hide(id, false);
  }

  private hide(id: string, isHidden: boolean) {
    const others = this.removing.filter((other) => other !== id);
    this.removing = isHidden ? [...others, id] : others;
  }

  /** Brings what she has written to the service; also once more, where that has failed. */
  async send(one: Unsent): Promise<boolean> {
    const { app, composer, requests } = this;
    composer.mark(one, { state: 'sending' });
    // One after the other, so that they arrive in the order in which they were written.
    const arrival = this.#lastSent.then(async () => {
      this.settle(one, await (one.old ? this.change(one, one.old) : this.add(one)));
      return true;
    });
    this.#lastSent = arrival.catch(() => undefined);
    const options = { key: keyOf(one), changes: [requests.topic] };
    const isSent = (await app.task(() => arrival, options)) ?? false;
    if (!isSent) composer.mark(one, { state: 'failed' });
    return isSent;
  }

  private async add(one: Unsent): Promise<MessageThreadItem> {
    const { composer, loaded, requests } = this;
    // Since the last attempt, the thread in which it stands may have been deleted.
    if (one.attempt || !loaded.value) await loaded.latest();
    const known = one.attempt?.known ?? new Set(this.all.map(({ id }) => id));
    return composer.written(one).add(
      (written, entry) => {
        composer.mark(one, { attempt: { written, known } });
        return requests.add(written, this.rootIdOf(one), entry);
      },
      async (written) => {
        await loaded.latest();
        return this.arrived({ written, known });
      },
    );
  }

  private arrived({ written, known }: AnswerAttempt): MessageThreadItem | undefined {
    return this.all.find(
      (reply) =>
        !known.has(reply.id) && isOwnReply(this.app.session, reply) && holds(reply, written),
    );
  }

  private change(one: Unsent, old: MessageThreadItem): Promise<MessageThreadItem> {
    const { composer, loaded, requests } = this;
    const read = async () => {
      await loaded.latest();
      if (!this.find(one.id)) throw new Overtaken(t('Phản hồi đã bị xóa'));
    };
    return composer
      .written(one)
      .change(read, (written) =>
        requests.change(written, this.rootIdOf(one), this.find(one.id) ?? old),
      );
  }

  /** Absent for an answer to the message itself, or to one that has gone. */
  private rootIdOf({ id, target }: Unsent): string | undefined {
    const root = rootOf(this.loaded.value ?? [], target?.id ?? id);
    return root?.id === id ? undefined : root?.id;
  }

  private settle(one: Unsent, saved: MessageThreadItem) {
    const { avatarUrl, creatorId, attachments } = this.composer.answerOf(one);
    const answer = {
      ...saved,
      avatarUrl,
      creatorId: saved.creatorId ?? creatorId,
      // The pictures at hand show until the thread is read again.
      attachments: attachments.map((own, index) => ({ ...own, ...saved.attachments[index] })),
    };
    this.loaded.change((replies) => put(replies, answer, one));
    this.composer.drop(one);
  }
}

function keyOf({ id }: { id: string }): string {
  return `answer ${id}`;
}

/** An answer in its place in the thread; at the end, when the answer it belongs to has gone. */
function put(
  replies: readonly MessageThreadItem[],
  answer: MessageThreadItem,
  { target }: Unsent,
): readonly MessageThreadItem[] {
  if (flattenThread(replies).some(({ reply }) => reply.id === answer.id)) {
    return changeAnswer(replies, answer.id, ({ answers }) => ({ ...answer, answers }));
  }
  return addAnswer(replies, answer, rootOf(replies, target?.id)?.id);
}

function holds({ messageContent, attachments }: MessageThreadItem, written: Written): boolean {
  const ids = new Set(attachments.map(({ FileId }) => FileId));
  return (
    messageContent === written.text &&
    ids.size === written.attachments.length &&
    written.attachments.every(({ FileId }) => ids.has(FileId))
  );
}
