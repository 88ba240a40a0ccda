import { makeAutoObservable, observableRef } from 'mobx';
import { type Activity, Reading, type Source } from './reading';

export interface Page {
  skip: number;
  take: number;
}

interface PagedListOptions<Subject, Row> {
  read: (subject: Subject, page: Page, signal: AbortSignal) => Promise<Row[]>;
  /** What tells two rows apart. An odd row without any is left out, but has its place in the page. */
  key: (row: Row) => string;
  /** Rows of a page; `Infinity` where the service gives all at once. */
  take?: number;
  /**
   * Whether the service still counts the row in this list. A child who was marked leaves the list
   * "not marked yet" there but stays on the screen; the next page follows those who are left.
   */
  counted?: (row: Row) => boolean;
}

/** Rows read from the service page by page, for one subject. The rules of `Loader` hold here too. */
export class PagedList<Subject, Row> implements Source {
  rows: readonly Row[] = [];
  /** Whether the last row has arrived. Not known before the first page. */
  private complete: boolean | undefined = undefined;
  readonly #options: PagedListOptions<Subject, Row>;
  readonly #reading = new Reading<Subject>();
  readonly #writes = new Set<Promise<unknown>>();
  #changes = 0;
  #given: readonly string[] = [];

  constructor(options: PagedListOptions<Subject, Row>) {
    this.#options = options;
    makeAutoObservable(this, { rows: observableRef }, { autoBind: true });
  }

  get state() {
    const { activity, failed } = this.#reading;
    if (activity) return activity;
    if (failed && failed !== 'more' && this.rows.length === 0) return 'error';
    if (this.complete === undefined) return 'loading';
    if (!this.complete) return 'ready';
    return this.rows.length === 0 ? 'empty' : 'end';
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

  /** Reads the first page. The rows of the same subject stay until it has arrived. */
  load(subject: Subject): Promise<void> {
    if (this.#reading.turnTo(subject)) this.#forget();
    return this.#run(this.complete === undefined ? 'loading' : 'refreshing', subject);
  }

  /** Loads what is neither here nor on its way. */
  async need(subject: Subject): Promise<void> {
    const isHere = this.complete !== undefined || this.loading;
    if (!isHere || !this.#reading.isAbout(subject)) await this.load(subject);
  }

  /** Reads again as many pages as the user has reached. */
  async refresh(): Promise<void> {
    const { subject } = this.#reading;
    if (subject) await this.load(subject.is);
  }

  /** Reads the next page, unless one is on its way or there is none. */
  async more(): Promise<void> {
    const { subject } = this.#reading;
    if (subject && !this.loading && this.complete === false) await this.#run('more', subject.is);
  }

  /** Puts what a write has changed into the rows. A refresh under way begins anew, as in `Loader`. */
  change(update: (rows: readonly Row[]) => readonly Row[]) {
    this.rows = update(this.rows);
    this.#changes++;
  }

  replace(row: Row) {
    const { key } = this.#options;
    this.change((rows) => rows.map((old) => (key(old) === key(row) ? row : old)));
  }

  remove(key: string) {
    this.change((rows) => rows.filter((row) => this.#options.key(row) !== key));
  }

  /**
   * Tells the list of a write that may move rows at the service. What was read meanwhile may lack a
   * row or hold an old one, so it is read again.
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

  /** When none of those writes is under way. Others may begin while one waits for the first. */
  async written() {
    while (this.#writes.size > 0) await Promise.allSettled(this.#writes);
  }

  /** Forgets everything and drops the reply under way. */
  clear() {
    this.#reading.clear();
    this.#forget();
  }

  #forget() {
    this.rows = [];
    this.#given = [];
    this.complete = undefined;
  }

  #run(activity: Activity, subject: Subject): Promise<void> {
    const { key } = this.#options;
    const isMore = activity === 'more';
    const request = (signal: AbortSignal) => this.#read(subject, isMore, signal);
    return this.#reading.run(activity, request, ({ rows, given, isEnd }) => {
      if (!isMore) this.#forget();
      const expected = new Set(this.#expected());
      // What shows keeps its place, since a thumb may be on its way; what is new follows.
      const all = new Map([...this.rows, ...rows].map((row) => [key(row), row]));
      all.delete('');
      this.rows = [...all.values()];
      this.#given = given;
      // A full page of known rows only would be read again for ever.
      this.complete = isEnd || given.every((one) => expected.has(one));
    });
  }

  /**
   * The next page begins with the last known row. Where it doesn't, others have moved the rows: some
   * that were to follow now stand further up, and only reading anew finds them.
   */
  async #read(subject: Subject, isMore: boolean, signal: AbortSignal) {
    const { read, key, counted, take = 20 } = this.#options;
    let isAnew = !isMore;
    for (;;) {
      // Waiting for nothing would still hold up the request until the page has been drawn.
      if (this.#writes.size > 0) await this.written();
      signal.throwIfAborted();
      const changes = this.#changes;
      const expected = this.#expected();
      // Whoever wants more gets it also where all is read anew: one row beyond those that show.
      const count = expected.length + (isMore ? 1 : 0);
      const before = isAnew ? [] : expected;
      const last = before.pop();
      const starts = isAnew ? startsOfPages(count, take) : [before.length];
      const pages = starts.map((skip) => read(subject, { skip, take }, signal));
      const rows = (await Promise.all(pages)).flat();

      const given = rows.map(key);
      const place = last === undefined ? -1 : given.indexOf(last);
      // Without `counted`, only new rows above put it further down: they can wait for a refresh.
      const follows = last === undefined || (counted ? place === 0 : place >= 0);
      const isUnchanged = changes === this.#changes;
      if (isAnew ? isUnchanged : follows) {
        const isEnd = rows.length < starts.length * take;
        return { rows: rows.slice(place + 1), given: [...before, ...given], isEnd };
      }
      // Rows that were marked here meanwhile have moved it: then the same page, asked anew, is enough.
      isAnew ||= isUnchanged;
    }
  }

  /** Keys of what the service has given and should still have in this list. */
  #expected(): string[] {
    const { key, counted = () => true } = this.#options;
    const counts = new Set(['', ...this.rows.filter(counted).map(key)]);
    return this.#given.filter((one) => counts.has(one));
  }
}

/** Of the pages that so many rows fill, and of the first one in any case. */
function startsOfPages(rows: number, take: number): number[] {
  const starts = [0];
  for (let start = take; start < rows; start += take) starts.push(start);
  return starts;
}
