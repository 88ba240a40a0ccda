import { ServiceError, wasCancelled, wasLost } from './error';
import { randomId } from './random-id';

/**
 * Writes, and where that fails, asks the service whether it is done all the same: this answer may
 * have been lost, or that to an earlier try, and nothing is deleted twice. `find` gives nothing where
 * it hasn't been done; when that can't be read, the outcome stays unknown.
 */
export async function surely<Result>(
  write: () => Promise<Result>,
  find: () => Promise<Result | undefined>,
): Promise<Result> {
  try {
    return await write();
  } catch (error) {
    if (wasCancelled(error)) throw error;
    const found = await find().catch(() => {
      throw error;
    });
    if (found !== undefined) return found;
    throw wasLost(error) ? new ServiceError('refused') : error;
  }
}

/** How something that is added is known again: by the server, and in the service's own records. */
export interface Entry {
  readonly name: string;
  readonly time: Date;
}

/**
 * Adds something to the service, once. What got no answer is tried again under the same name and
 * with the same time, as long as it is the same: the texts, amounts, photos and people in `content`.
 */
export class Attempt {
  #unanswered: { content: readonly unknown[]; entry: Entry } | undefined;

  async add<Result>(
    content: readonly unknown[],
    send: (entry: Entry) => Promise<Result>,
    /** Looks for it among what the service has. */
    find?: (entry: Entry) => Promise<Result | undefined>,
  ): Promise<Result> {
    const earlier = this.#unanswered;
    const isAgain = earlier && hasSameItems(earlier.content, content);
    const entry = isAgain ? earlier.entry : { name: randomId(), time: new Date() };
    const there = isAgain ? await find?.(entry) : undefined;
    if (there !== undefined) {
      this.#unanswered = undefined;
      return there;
    }
    this.#unanswered = { content, entry };
    const write = async () => {
      try {
        const result = await send(entry);
        this.#unanswered = undefined;
        return result;
      } catch (error) {
        if (!wasLost(error)) this.#unanswered = undefined;
        throw error;
      }
    };
    if (!find) return write();
    // What was refused isn't there, however much something else may look like it.
    const result = await surely(write, async () => this.#unanswered && find(entry));
    this.#unanswered = undefined;
    return result;
  }
}

function hasSameItems(some: readonly unknown[], others: readonly unknown[]): boolean {
  return some.length === others.length && some.every((item, place) => item === others[place]);
}
