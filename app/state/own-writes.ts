import { observable } from 'mobx';

/** What was read, and how much had been written here by then. */
export interface AsRead<Value> {
  value: Value;
  writes: number;
}

/**
 * What was written on this phone, by the identifier of what it is about. It is laid over every list
 * that was read before the write: where that can't be read again just now, what is done would still
 * look open.
 */
export class OwnWrites<Result> {
  #writes = 0;
  readonly #latest = observable.map<string, { result: Result; write: number }>(undefined, {
    deep: false,
  });

  async reading<Value>(request: Promise<Value>): Promise<AsRead<Value>> {
    const writes = this.#writes;
    return { value: await request, writes };
  }

  /** Gives the number of the write. */
  add(id: string, result: Result): number {
    const write = ++this.#writes;
    this.#latest.set(id, { result, write });
    return write;
  }

  /** What was written after something was read: `writes` comes with it from `reading`. */
  since(writes: number, id: string): Result | undefined {
    const latest = this.#latest.get(id);
    return latest && latest.write > writes ? latest.result : undefined;
  }
}
