import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import { formatDate } from '#text/dates.ts';
import { type ClassDay, saveNote } from '../requests';

/** How long the keys must rest before the note is saved. */
const REST = 1000;

/** The note on the portions of one class on one day. It is saved by itself while it is typed. */
export class PortionNote {
  /** What was typed and the service doesn't have yet. */
  readonly #typed: Draft<string>;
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
    this.#typed = app.drafts.at(`portions ${of.classroomId} ${formatDate(of.date)}`);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get text(): string {
    return this.#typed.content ?? this.saved.read() ?? '';
  }

  get isUnsaved(): boolean {
    return this.#typed.content !== undefined && !this.pending;
  }

  type(text: string) {
    this.#typed.content = text;
    this.pending = true;
    clearTimeout(this.#timer);
    this.#timer = setTimeout(this.save, REST);
  }

  /** Also called before another day or class takes its place. */
  async save(): Promise<void> {
    clearTimeout(this.#timer);
    // What is typed while a save runs goes after it.
    if (this.#saving || this.#typed.content === undefined) return;
    this.#saving = true;
    this.pending = true;
    const isDone = await this.#write(this.#typed.content);
    this.#saving = false;
    this.pending = false;
    if (isDone && this.#typed.content !== undefined) await this.save();
  }

  async #write(text: string): Promise<boolean> {
    // Blanks alone are no note.
    const note = text.trim() && text;
    if (note !== this.saved.read()) {
      const work = async () => {
        await saveNote(this.app.service, this.of, note);
        return true;
      };
      const { classroomId, date } = this.of;
      const key = `portions ${classroomId} ${formatDate(date)}`;
      if (!(await this.app.task(work, { key }))) return false;
      this.saved.change(note);
    }
    if (this.#typed.content === text) this.#typed.content = undefined;
    return true;
  }
}
