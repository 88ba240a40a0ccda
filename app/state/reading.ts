import { compareStructural, makeAutoObservable, runInAction } from 'mobx';
import { Indicator } from './indicator';

/** What is being read: something new, the same again, or the rows that follow. */
export type Activity = 'loading' | 'refreshing' | 'more';

/**
 * What a `Loader` and a `PagedList` have in common, so that one component shows either:
 * - `loading`: nothing to show yet; `error`: nor will there be, until it is tried again
 * - `refreshing`, `more`: being read, while the old content stays
 * - `ready`: there may be more rows; `end`: all is there; `empty`: there is nothing
 */
export interface Source {
  readonly state: Activity | 'error' | 'ready' | 'end' | 'empty';
  /** Whether anything is being read. */
  readonly loading: boolean;
  /** What failed last. The content that was there stays. */
  readonly failed: Activity | undefined;
  /** For the sign of waiting where there is no content yet. */
  readonly indicator: Indicator;
  refresh: () => Promise<void>;
  more?: () => Promise<void>;
}

/**
 * One request for one subject at a time: a newer one cancels the one before it and drops its reply.
 */
export class Reading<Subject> {
  activity: Activity | undefined = undefined;
  failed: Activity | undefined = undefined;
  readonly indicator = new Indicator();
  subject: { readonly is: Subject } | undefined = undefined;
  #running: AbortController | undefined;

  constructor() {
    makeAutoObservable(this, { indicator: false, subject: false });
  }

  isAbout(subject: Subject): boolean {
    return !!this.subject && compareStructural(this.subject.is, subject);
  }

  /** Tells whether the old content was another subject's, and so must go at once. */
  turnTo(subject: Subject): boolean {
    const turned = !!this.subject && !this.isAbout(subject);
    this.subject = { is: subject };
    return turned;
  }

  /** Never rejects. */
  async run<Reply>(
    activity: Activity,
    request: (signal: AbortSignal) => Promise<Reply>,
    show: (reply: Reply) => void,
  ): Promise<void> {
    this.#running?.abort();
    const running = new AbortController();
    this.#running = running;
    this.activity = activity;
    this.failed = undefined;
    if (activity === 'loading') this.indicator.start();

    let end: () => void;
    try {
      const reply = await request(running.signal);
      end = () => show(reply);
    } catch (error) {
      if (this.#running === running) console.debug(error);
      end = () => {
        this.failed = activity;
      };
    }
    if (this.#running !== running) return;
    runInAction(() => {
      end();
      this.stop();
    });
  }

  /** Forgets the subject and drops the reply under way. */
  clear() {
    this.#running?.abort();
    this.subject = undefined;
    this.failed = undefined;
    this.stop();
  }

  private stop() {
    this.#running = undefined;
    this.activity = undefined;
    this.indicator.stop();
  }
}
