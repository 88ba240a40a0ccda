import { makeAutoObservable, observableRef } from 'mobx';

/** What is shown of one of them. */
interface Step {
  /** Called ahead, and again when its turn has come: what is under way then should go on. */
  read: () => unknown;
}

/**
 * Things that are shown one after the other, such as the children of a class. Each has an object of
 * its own, so that nothing that was read or typed for one turns up under another, whenever a reply
 * arrives. The next one is read ahead.
 */
export class Steps<Item, Shown extends Step> {
  /** Nothing until one of the items was opened. */
  current: Shown | undefined = undefined;
  private index = -1;
  readonly #made = new Map<Item, Shown>();
  readonly #make: (item: Item) => Shown;

  constructor(
    readonly items: readonly Item[],
    make: (item: Item) => Shown,
  ) {
    this.#make = make;
    makeAutoObservable(this, { items: false, current: observableRef }, { autoBind: true });
  }

  get isFirst() {
    return this.index <= 0;
  }

  get isLast() {
    return this.index === this.items.length - 1;
  }

  open(item: Item) {
    const index = this.items.indexOf(item);
    if (index >= 0) this.turnTo(index, 1);
  }

  /** After the last one comes the first. */
  next() {
    this.turnTo(this.index + 1, 1);
  }

  previous() {
    this.turnTo(this.index - 1, -1);
  }

  /** Something has changed: whoever shows later is read anew then. */
  forgetOthers() {
    for (const [item, shown] of this.#made) if (shown !== this.current) this.#made.delete(item);
  }

  private turnTo(index: number, direction: 1 | -1) {
    const { length } = this.items;
    if (length === 0) return;
    this.index = (index + length) % length;
    this.current = this.#at(this.index);
    this.current?.read();
    const ahead = this.#at(this.index + direction);
    if (ahead !== this.current) ahead?.read();
  }

  #at(index: number): Shown | undefined {
    const item = this.items.at(index % this.items.length);
    if (item === undefined) return undefined;
    const shown = this.#made.get(item) ?? this.#make(item);
    this.#made.set(item, shown);
    return shown;
  }
}
