import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import type { Topic } from '#state/changes.ts';
import { Loader } from '#state/loader.ts';
import { addAnswer, changeAnswer, flattenThread, rootOf, type ThreadRow } from '#state/thread.ts';
import type { MessageThreadItem } from '../records';
import { isSaved } from '../save';
import { isOwnReply } from '../writer';
import { type Unsent, unsentAt } from './unsent';

/** Where answers are read and written, for one message. */
export interface AnswerRequests {
  /** Names the message among all things that can be answered. */
  place: string;
  topic: Topic;
  read: (signal?: AbortSignal) => Promise<readonly MessageThreadItem[]>;
  /** `rootId` names the first answer of the thread in which this one stands. */
  add: (answer: MessageThreadItem, rootId: string | undefined) => Promise<MessageThreadItem>;
  change: (
    answer: MessageThreadItem,
    rootId: string | undefined,
    old: MessageThreadItem,
  ) => Promise<MessageThreadItem>;
  remove: (id: string) => Promise<void>;
}

export interface AnswerRow extends ThreadRow<MessageThreadItem> {
  /** Absent once the service has it. */
  unsent: 'sending' | 'failed' | undefined;
}

/**
 * The answers below a message. What the teacher writes shows at once and stays until the service has
 * it, whatever is read meanwhile, and also when the page is closed.
 */
export class Answers {
  readonly loaded: Loader<string, readonly MessageThreadItem[]>;
  private removing: readonly string[] = [];
  readonly #unsent: Draft<readonly Unsent[]>;
  #lastSent: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly app: App,
    private readonly requests: AnswerRequests,
  ) {
    this.loaded = new Loader((_place, signal) => requests.read(signal));
    this.#unsent = unsentAt(app, requests.place);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  load() {
    return this.loaded.load(this.requests.place);
  }

  /** From top to bottom, with what is on its way. */
  get rows(): AnswerRow[] {
    const unsent = new Map(this.unsent.map((one) => [one.answer.id, one]));
    return flattenThread(this.shown).map((row) => {
      const one = unsent.get(row.reply.id);
      return { ...row, unsent: one && (one.hasFailed ? 'failed' : 'sending') };
    });
  }

  /** Answers `target`, or the message itself. */
  add(answer: MessageThreadItem, target: MessageThreadItem | undefined) {
    const rootId = rootOf(this.shown, target?.id)?.id;
    return this.send({ answer, rootId, old: undefined, hasFailed: false });
  }

  change(old: MessageThreadItem, answer: MessageThreadItem) {
    const root = rootOf(this.shown, old.id);
    const rootId = root?.id === old.id ? undefined : root?.id;
    return this.send({ answer, rootId, old, hasFailed: false });
  }

  async retry(id: string) {
    const one = this.unsent.find(({ answer }) => answer.id === id);
    if (one?.hasFailed) await this.send(one);
  }

  /** Gives up what could not be sent. */
  discard(id: string) {
    this.unsent = this.unsent.filter(({ answer }) => answer.id !== id);
  }

  /** The same to write it anew; reads the thread again, where it may stand after all. */
  takeBack(id: string) {
    const one = this.unsent.find(({ answer }) => answer.id === id);
    const root = this.shown.find((reply) => reply.id === one?.rootId);
    this.discard(id);
    void this.load();
    return one && { answer: one.answer, replyTarget: root, editingReply: one.old };
  }

  /** Takes an answer away with all below it. */
  async remove({ id }: MessageThreadItem) {
    const without = (replies: readonly MessageThreadItem[]) =>
      changeAnswer(replies, id, () => undefined);
    const write = () => this.requests.remove(id).then(() => this.loaded.change(without));
    this.hide(id, true);
    await this.app.task(write, { key: `answer ${id}`, changes: [this.requests.topic] });
    this.hide(id, false);
  }

  private hide(id: string, isHidden: boolean) {
    const others = this.removing.filter((other) => other !== id);
    this.removing = isHidden ? [...others, id] : others;
  }

  private get unsent(): readonly Unsent[] {
    return this.#unsent.content ?? [];
  }

  private set unsent(unsent: readonly Unsent[]) {
    this.#unsent.content = unsent;
  }

  private get shown(): readonly MessageThreadItem[] {
    const all = this.unsent.reduce(put, this.loaded.value ?? []);
    return this.removing.reduce((replies, id) => changeAnswer(replies, id, () => undefined), all);
  }

  private async send(one: Unsent) {
    const { id } = one.answer;
    this.hold({ ...one, hasFailed: false });
    // One after the other, so that they arrive in the order in which they were written.
    const arrival = this.#lastSent.then(() => this.arrive(one));
    this.#lastSent = arrival.catch(() => undefined);
    const options = { key: `answer ${id}`, changes: [this.requests.topic] };
    const saved = await this.app.task(() => arrival, options);
    if (saved) this.settle(one, saved);
    else
      this.hold({
        ...(this.unsent.find(({ answer }) => answer.id === id) ?? one),
        hasFailed: true,
      });
  }

  private async arrive(one: Unsent): Promise<MessageThreadItem> {
    const { answer, rootId, old, known } = one;
    const isCurrent = !known && this.loaded.value;
    const there = flattenThread(isCurrent || (await this.requests.read())).map((row) => row.reply);
    const isThis = ({ id }: MessageThreadItem) => id === answer.id;
    // Of an earlier attempt, only the reply may have got lost.
    const arrived = there.find(
      (other) =>
        known &&
        (old ? isThis(other) : !known.has(other.id) && isOwnReply(this.app.session, other)) &&
        isSaved(other, answer, old?.attachments),
    );
    if (arrived) return arrived;
    if (!known) this.hold({ ...one, known: new Set(there.map(({ id }) => id)) });
    if (old) return this.requests.change(answer, rootId, there.find(isThis) ?? old);
    // The thread may have been deleted by now.
    const isRootThere = there.some(({ id }) => id === rootId);
    return this.requests.add(answer, isRootThere ? rootId : undefined);
  }

  private settle(one: Unsent, saved: MessageThreadItem) {
    const { answer } = one;
    const kept = {
      ...saved,
      // The pictures at hand show until the thread is read again.
      attachments: answer.attachments.map((own, place) => ({
        ...own,
        ...saved.attachments[place],
      })),
      avatarUrl: answer.avatarUrl,
      creatorId: saved.creatorId ?? answer.creatorId,
    };
    this.loaded.change((replies) => put(replies, { ...one, answer: kept }));
    this.discard(answer.id);
    // The same words may be on their way a second time.
    this.unsent = this.unsent.map((other) =>
      other.known ? { ...other, known: new Set([...other.known, saved.id]) } : other,
    );
  }

  private hold(one: Unsent) {
    const isHeld = this.unsent.some(({ answer }) => answer.id === one.answer.id);
    this.unsent = isHeld
      ? this.unsent.map((other) => (other.answer.id === one.answer.id ? one : other))
      : [...this.unsent, one];
  }
}

/** An answer in its place in the thread; at the end, when the answer it belongs to has gone. */
function put(
  replies: readonly MessageThreadItem[],
  { answer, rootId, old }: Unsent,
): readonly MessageThreadItem[] {
  if (flattenThread(replies).some(({ reply }) => reply.id === answer.id)) {
    return changeAnswer(replies, answer.id, ({ answers }) => ({ ...answer, answers }));
  }
  if (old) return replies;
  return addAnswer(replies, answer, replies.find(({ id }) => id === rootId)?.id);
}
