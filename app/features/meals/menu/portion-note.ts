import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import type { Draft } from '#session/drafts.ts';
import { formatDate } from '#text/dates.ts';
import { mergeLines } from '#text/merge-lines.ts';
import type { ShownLayer } from '#ui/layers.ts';
import { type ClassDay, fetchMenu, saveNote } from '../requests';

/** How long the keys must rest before the note is saved. */
const REST = 1000;
export const LONGEST_NOTE = 1000;

interface Typed {
  text: string;
  /** What stood in the field before, and what was sent without an answer. */
  over: readonly string[];
}

/**
 * The note on the portions of one class on one day. It is saved by itself while it is typed, beside
 * what a colleague types into it at the same time. `Edits` would stop there and let her look at
 * both, but nobody waits for this save.
 */
export class PortionNote {
  /** What the service doesn't have yet. */
  readonly #typed: Draft<Typed>;
  readonly #key: string;
  #typedOn: ShownLayer<unknown> | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** A save is on its way or will come by itself. */
  pending = false;
  #saving = false;

  constructor(
    private readonly app: App,
    private readonly of: ClassDay,
    /** What the service has; not known once another day shows. */
    private readonly saved: { read: () => string | undefined; change: (note: string) => void },
  ) {
    this.#key = `portions ${of.classroomId} ${formatDate(of.date)}`;
    this.#typed = app.drafts.at(this.#key);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get text(): string {
    return this.#typed.content?.text ?? this.saved.read() ?? '';
  }

  get isUnsaved(): boolean {
    const isBeingSaved = this.pending || this.app.isWriting(this.#key);
    return this.#typed.content !== undefined && !isBeingSaved;
  }

  type(text: string) {
    const { over = [this.text] } = this.#typed.content ?? {};
    this.#typed.content = { text, over };
    this.#typedOn = this.app.layers.top;
    this.pending = true;
    clearTimeout(this.#timer);
    this.#timer = setTimeout(this.save, REST);
  }

  /** Also called before another day or class takes its place. */
  async save(): Promise<void> {
    clearTimeout(this.#timer);
    // What is typed while a save runs goes after it.
    if (this.#saving || !this.#typed.content) return;
    this.#saving = true;
    this.pending = true;
    const isDone = await this.#write(this.#typed.content);
    this.#saving = false;
    this.pending = false;
    if (isDone && this.#typed.content) await this.save();
  }

  async #write({ text, over }: Typed): Promise<boolean> {
    const { app, of } = this;
    const read = async () => (await fetchMenu(app.service, of)).note;
    // Blanks alone are no note.
    const own = text.trim() && text;
    const work = async () => {
      const there = await read();
      const note = mergeLines(there, over, own);
      if (note.length > LONGEST_NOTE) {
        this.#typed.content = { text: note, over: [there] };
        throw new Overtaken();
      }
      this.#typed.content = { text, ...this.#typed.content, over: [...over, own] };
      const write = () => saveNote(app.service, of, note);
      const find = async () => (await read()) === note;
      if (note !== there) await surely(write, find);
      return { note };
    };
    const options = { key: this.#key, changes: ['meals'], typedOn: this.#typedOn } as const;
    const done = await app.task(work, options);
    if (!done) return false;
    this.saved.change(done.note);
    const { content } = this.#typed;
    // What was typed since goes into the place of what was just saved.
    this.#typed.content =
      content?.text === text ? undefined : content && { ...content, over: [own] };
    return true;
  }
}
