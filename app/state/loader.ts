import { makeAutoObservable, observableRef, when } from 'mobx';
import { Reading, type Source } from './reading';

/**
 * One thing read from the service, for one subject (a class and day, a child, a search word).
 *
 * Only the newest load counts: it cancels the one before it and drops its reply. Another subject
 * clears the value at once, so that nothing read for one child can be seen or saved under another.
 * A failure is a state of its own and keeps the value that a refresh was to replace.
 */
export class Loader<Subject, Value> implements Source {
  /** `undefined` until it is read, so read what may be absent as `null`. */
  value: Value | undefined = undefined;
  readonly #read: (subject: Subject, signal: AbortSignal) => Promise<Value>;
  readonly #reading = new Reading<Subject>();

  constructor(read: (subject: Subject, signal: AbortSignal) => Promise<Value>) {
    this.#read = read;
    makeAutoObservable(this, { value: observableRef }, { autoBind: true });
  }

  get state() {
    if (this.value === undefined) return this.failed ? 'error' : 'loading';
    return this.loading ? 'refreshing' : 'end';
  }

  get loading() {
    return this.#reading.activity !== undefined;
  }

  get failed() {
    return this.#reading.failed;
  }

  get indicator() {
    return this.#reading.indicator;
  }

  /** Resolves when this load has ended or a newer one has taken its place; never rejects. */
  load(subject: Subject): Promise<void> {
    if (this.#reading.turnTo(subject)) this.value = undefined;
    return this.#reading.run(
      this.value === undefined ? 'loading' : 'refreshing',
      (signal) => this.#read(subject, signal),
      (value) => {
        this.value = value;
      },
    );
  }

  /** Loads what is neither here nor on its way. */
  async need(subject: Subject): Promise<void> {
    const isHere = this.value !== undefined || this.loading;
    if (!isHere || !this.#reading.isAbout(subject)) await this.load(subject);
  }

  /** Loads again what was loaded last: a pull to refresh, another try, a return to the screen. */
  async refresh(): Promise<void> {
    const { subject } = this.#reading;
    if (subject) await this.load(subject.is);
  }

  /**
   * What the service holds now, for a save: it reads again, and waits for a newer load that has taken
   * the place of this one. Fails where nothing could be read, or another subject was chosen.
   */
  async latest(): Promise<Value> {
    const { subject } = this.#reading;
    void this.refresh();
    while (this.loading) await when(() => !this.loading);
    const isRead = subject && this.#reading.isAbout(subject.is) && !this.failed;
    if (!isRead || this.value === undefined) throw new Error('What the service holds is not known');
    return this.value;
  }

  /**
   * Puts what a write has changed into the value. A load under way may have been answered before
   * that write, so it starts again.
   */
  change(update: (value: Value) => Value) {
    if (this.value !== undefined) this.value = update(this.value);
    if (this.loading) void this.refresh();
  }

  /** Forgets everything and drops the reply under way. */
  clear() {
    this.#reading.clear();
    this.value = undefined;
  }
}
