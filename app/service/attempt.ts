import { compareShallow as hasSameItems } from 'mobx';
import { ServiceError, wasCancelled, wasLost, wasRefused } from './error';
import { randomId } from './random-id';

/**
 * Writes, and where that fails, asks the service whether it is done all the same: this answer may
 * have been lost, or that to an earlier try, and nothing is deleted twice. `find` gives what shows
 * that it is done; when that can't be read, the outcome stays unknown.
 */
export async function surely<Result, Found>(
  write: () => Promise<Result>,
  find: (error: unknown) => Promise<Found | false | undefined>,
): Promise<Result | Found> {
  try {
    return await write();
  } catch (error) {
    if (wasCancelled(error)) throw error;
    const found = await find(error).catch(() => {
      throw mayBeDone(error) ? new ServiceError('lost') : error;
    });
    if (found) return found;
    throw wasLost(error) ? new ServiceError('missing') : error;
  }
}

/** A service may fail after it has done what was asked. */
function mayBeDone(error: unknown): boolean {
  return wasLost(error) || (error instanceof ServiceError && error.status >= 500);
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

  async add<Result, Found = never>(
    content: readonly unknown[],
    send: (entry: Entry) => Promise<Result>,
    /** Looks for it among what the service has. */
    find?: (entry: Entry) => Promise<Found | false | undefined>,
  ): Promise<Result | Found> {
    const earlier = this.#unanswered;
    const isAgain = earlier && hasSameItems(earlier.content, content);
    const entry = isAgain ? earlier.entry : { name: randomId(), time: new Date() };
    this.#unanswered = { content, entry };
    // What was refused isn't there, however much something else may look like it.
    const look = async (error: unknown) => mayBeDone(error) && find?.(entry);
    try {
      const there =
        isAgain &&
        (await find?.(entry).catch(() => {
          // What became of the earlier try is still not known.
          throw new ServiceError('lost');
        }));
      const result = there || (await (find ? surely(() => send(entry), look) : send(entry)));
      this.#unanswered = undefined;
      return result;
    } catch (error) {
      // A second try that didn't reach the service tells nothing of the first one.
      if (isAgain ? wasRefused(error) : !wasLost(error)) this.#unanswered = undefined;
      throw error;
    }
  }
}
