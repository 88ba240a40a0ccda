import { observable, runInAction } from 'mobx';

/** How the app shows that a write runs or failed. */
interface TaskSigns {
  /** Covers the screen until the returned function is called. */
  cover: () => () => void;
  failed: (error: unknown, text: string | undefined, key: string) => void;
}

export interface TaskOptions {
  /** What is written. The same thing is written once at a time; other things at the same time. */
  key?: string;
  /** Whether the screen is covered while it runs; without a key it is. */
  cover?: boolean;
  /** The text of the error toast. */
  failure?: string;
}

/** Writes to the service: one at a time for each thing, with their signs. */
export class Task {
  readonly #running = observable.set<string>();
  readonly #signs: TaskSigns;

  constructor(signs: TaskSigns) {
    this.#signs = signs;
  }

  isRunning(key = '') {
    return this.#running.has(key);
  }

  /**
   * Runs the work and gives its result. Gives nothing when the same thing is being written already
   * (a second tap) or when the work failed, which the user has then been told.
   */
  async run<T>(work: () => Promise<T>, options: TaskOptions = {}): Promise<T | undefined> {
    const { key = '', cover = key === '' } = options;
    if (this.#running.has(key)) return undefined;
    runInAction(() => this.#running.add(key));
    const uncover = cover ? this.#signs.cover() : undefined;
    try {
      return await work();
    } catch (error) {
      this.#signs.failed(error, options.failure, key);
      return undefined;
    } finally {
      uncover?.();
      runInAction(() => this.#running.delete(key));
    }
  }
}
