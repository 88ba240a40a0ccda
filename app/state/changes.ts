import { makeAutoObservable } from 'mobx';

/** What writes change and pages show. */
export type Topic =
  | 'activities'
  | 'attendance'
  | 'children'
  | 'comments'
  | 'evaluations'
  | 'faces'
  | 'fees'
  | 'leave'
  | 'meals'
  | 'measurements'
  | 'medicine'
  | 'messages'
  | 'notifications'
  | 'posts'
  | 'schoolDays'
  | 'timeKeeping';

/**
 * A write names here what it changed. A page that shows it reads again when it is next seen, so that
 * no page has to know which others are open, and going back from one that only read costs nothing.
 */
export class Changes {
  /** Grows with each change that the page in sight doesn't know of yet. */
  news = 0;
  /** Grows when another page comes into sight. */
  views = 0;
  /** Grows with every change; for a later `since`. */
  mark = 0;
  readonly #latest = new Map<Topic, number>();
  readonly #lookedAt = new Map<Topic, number>();

  constructor() {
    makeAutoObservable(this);
  }

  note(...topics: Topic[]) {
    this.mark++;
    for (const topic of topics) this.#latest.set(topic, this.mark);
  }

  /** A page shows this, read just now: what others have done is on it, but in no earlier count. */
  noteLook(...topics: Topic[]) {
    this.mark++;
    for (const topic of topics) this.#lookedAt.set(topic, this.mark);
  }

  /** For what doesn't come from the page in sight, such as a push message. */
  announce(...topics: Topic[]) {
    this.note(...topics);
    this.news++;
  }

  /** What was changed, and what was looked at of `counted`. */
  since(mark: number, counted: readonly Topic[] = []): Topic[] {
    const after = (topics: Map<Topic, number>) =>
      [...topics].flatMap(([topic, count]) => (count > mark ? [topic] : []));
    const looks = after(this.#lookedAt).filter((topic) => counted.includes(topic));
    return [...new Set([...after(this.#latest), ...looks])];
  }
}
