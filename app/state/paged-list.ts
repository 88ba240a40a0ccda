import { compareStructural, makeAutoObservable, observableRef, runInAction } from 'mobx';
import { Indicator } from './indicator';

export interface Page {
  skip: number;
  take: number;
}

interface PagedListOptions<Subject, Row> {
  read: (subject: Subject, page: Page, signal: AbortSignal) => Promise<Row[]>;
  /** What tells two rows apart. */
  key: (row: Row) => string;
  take?: number;
  /**
   * Whether the service still counts the row in this list. A child who was marked leaves the list
   * "not marked yet" there but stays on the screen; the next page starts after those who are left.
   */
  counted?: (row: Row) => boolean;
}

type Activity = 'loading' | 'refreshing' | 'more';

/** Rows read from the service page by page, for one subject. The rules of `Loader` hold here too. */
export class PagedList<Subject, Row> {
  rows: readonly Row[] = [];
  activity: Activity | undefined = undefined;
  /** What failed last, and its error. The rows that were there stay. */
  failure: { activity: Activity; error: unknown } | undefined = undefined;
  private complete = false;
  readonly indicator = new Indicator();
  readonly #options: PagedListOptions<Subject, Row>;
  readonly #writes = new Set<Promise<unknown>>();
  #subject: { is: Subject } | undefined;
  #running: AbortController | undefined;
  #repeats = 0;
  #changes = 0;

  constructor(options: PagedListOptions<Subject, Row>) {
    this.#options = options;
    makeAutoObservable(this, { rows: observableRef, failure: observableRef, indicator: false });
  }

  get state(): Activity | 'error' | 'empty' | 'end' | 'ready' {
    if (this.activity) return this.activity;
    if (this.failure && this.failure.activity !== 'more' && this.rows.length === 0) return 'error';
    if (this.complete) return this.rows.length === 0 ? 'empty' : 'end';
    return 'ready';
  }

  /** Reads the first page. The rows of the same subject stay until it has arrived. */
  load(subject: Subject): Promise<void> {
    if (this.#subject && !compareStructural(this.#subject.is, subject)) {
      this.rows = [];
      this.complete = false;
    }
    this.#subject = { is: subject };
    const known = this.rows.length > 0 || this.state === 'empty';
    return this.run(known ? 'refreshing' : 'loading');
  }

  async refresh(): Promise<void> {
    if (this.#subject) await this.load(this.#subject.is);
  }

  /** Reads the next page, unless one is on its way or there is none. */
  async more(): Promise<void> {
    if (!this.#subject || this.activity || this.complete || this.rows.length === 0) return;
    await this.run('more');
  }

  replace(row: Row) {
    const key = this.#options.key(row);
    this.rows = this.rows.map((old) => (this.#options.key(old) === key ? row : old));
    this.#changes++;
  }

  remove(key: string) {
    this.rows = this.rows.filter((row) => this.#options.key(row) !== key);
    this.#changes++;
  }

  /**
   * Tells the list of a write that may move rows at the service. A page that was read meanwhile
   * may lack a row or hold an old one, so it is read again.
   */
  async during<T>(write: Promise<T>): Promise<T> {
    this.#changes++;
    this.#writes.add(write);
    try {
      return await write;
    } finally {
      this.#writes.delete(write);
    }
  }

  clear() {
    this.#running?.abort();
    this.#running = undefined;
    this.#subject = undefined;
    this.rows = [];
    this.complete = false;
    this.failure = undefined;
    this.activity = undefined;
    this.indicator.stop();
  }

  private async run(activity: Activity): Promise<void> {
    this.#running?.abort();
    const running = new AbortController();
    this.#running = running;
    this.activity = activity;
    this.failure = undefined;
    if (activity === 'loading') this.indicator.start();

    let ended: { page: Row[] } | { error: unknown };
    try {
      ended = { page: await this.#readPage(activity, running.signal) };
    } catch (error) {
      ended = { error };
    }
    if (this.#running !== running) return;
    runInAction(() => {
      if ('page' in ended) this.append(activity, ended.page);
      else this.failure = { activity, error: ended.error };
      this.#running = undefined;
      this.activity = undefined;
      this.indicator.stop();
    });
  }

  async #readPage(activity: Activity, signal: AbortSignal): Promise<Row[]> {
    const { read, counted = () => true, take = 20 } = this.#options;
    const subject = this.#subject as { is: Subject };
    for (;;) {
      await Promise.allSettled(this.#writes);
      const changes = this.#changes;
      const skip = activity === 'more' ? this.rows.filter(counted).length + this.#repeats : 0;
      const page = await read(subject.is, { skip, take }, signal);
      if (signal.aborted || changes === this.#changes) return page;
    }
  }

  private append(activity: Activity, page: Row[]) {
    const { key, take = 20 } = this.#options;
    const old = activity === 'more' ? this.rows : [];
    const known = new Set(old.map(key));
    const fresh = page.filter((row) => !known.has(key(row)) && known.add(key(row)));
    if (activity !== 'more') this.#repeats = 0;
    // A full page of known rows only would be read again for ever.
    else if (fresh.length === 0) this.#repeats += page.length;
    this.rows = [...old, ...fresh];
    this.complete = page.length < take;
  }
}
