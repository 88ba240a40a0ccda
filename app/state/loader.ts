import { compareStructural, makeAutoObservable, observableRef, runInAction } from 'mobx';
import { Indicator } from './indicator';

/**
 * One thing read from the service, for one subject (a class and day, a child, a search word).
 *
 * Only the newest load counts: it cancels the one before it and drops its reply. Another subject
 * clears the value at once, so that nothing read for one child can be seen or saved under another.
 * A failure is a state of its own and keeps the value that a refresh was to replace.
 */
export class Loader<Subject, Value> {
  value: Value | undefined = undefined;
  error: unknown = undefined;
  loading = false;
  /** For a load that has no old value to show meanwhile. */
  readonly indicator = new Indicator();
  readonly #read: (subject: Subject, signal: AbortSignal) => Promise<Value>;
  #subject: { is: Subject } | undefined;
  #running: AbortController | undefined;

  constructor(read: (subject: Subject, signal: AbortSignal) => Promise<Value>) {
    this.#read = read;
    makeAutoObservable(this, { value: observableRef, error: observableRef, indicator: false });
  }

  get failed() {
    return this.error !== undefined;
  }

  /** Resolves when this load has ended or a newer one has taken its place; never rejects. */
  async load(subject: Subject): Promise<void> {
    this.#running?.abort();
    if (this.#subject && !compareStructural(this.#subject.is, subject)) this.value = undefined;
    this.#subject = { is: subject };
    this.error = undefined;
    this.loading = true;
    if (this.value === undefined) this.indicator.start();

    const running = new AbortController();
    this.#running = running;
    let ended: { value: Value } | { error: unknown };
    try {
      ended = { value: await this.#read(subject, running.signal) };
    } catch (error) {
      ended = { error: error ?? new Error('The load failed') };
    }
    if (this.#running !== running) return;
    runInAction(() => {
      if ('value' in ended) this.value = ended.value;
      else this.error = ended.error;
      this.end();
    });
  }

  /** Loads again what was loaded last: a pull to refresh, another try, a return to the screen. */
  async reload(): Promise<void> {
    if (this.#subject) await this.load(this.#subject.is);
  }

  /**
   * Puts what a write has changed into the value. A load under way may have been answered before
   * that write, so it starts again.
   */
  change(update: (value: Value) => Value) {
    if (this.value !== undefined) this.value = update(this.value);
    if (this.loading) void this.reload();
  }

  /** Forgets everything and drops the reply under way. */
  clear() {
    this.#running?.abort();
    this.#subject = undefined;
    this.value = undefined;
    this.error = undefined;
    this.end();
  }

  private end() {
    this.#running = undefined;
    this.loading = false;
    this.indicator.stop();
  }
}
