import { compareStructural, makeAutoObservable } from 'mobx';

/** Somebody else has changed the very same thing. Nothing was sent; now the user sees both. */
export class Overtaken extends Error {}

/** What the user has entered, and what she entered it over. */
interface Edit {
  readonly own: unknown;
  readonly over: unknown;
}

export type KeptEdits = Readonly<Partial<Record<PropertyKey, Edit>>>;

/**
 * What was entered over a record of the service, field by field. All else stays as the service has
 * it, so that a save never brings back what somebody else has changed meanwhile.
 */
export class Edits<Fields extends object> {
  constructor(
    /** Where they are kept; it may outlive the page. */
    private readonly draft: { content: KeptEdits | undefined },
    /** All fields as the service has them, as far as that is known. */
    private readonly saved: () => Fields,
  ) {
    makeAutoObservable<this, 'draft' | 'saved'>(this, { draft: false, saved: false });
  }

  /** What the field shows. Of two texts written over the same one, both: the user's own below. */
  get<Name extends keyof Fields>(name: Name): Fields[Name] {
    const edit = this.kept[name];
    const saved = this.saved()[name];
    if (!edit) return saved;
    const isOvertaken = this.othersOf(name) !== undefined;
    return (isOvertaken ? joined(saved, edit.own) : edit.own) as Fields[Name];
  }

  /** What somebody else has entered since; stands beneath a number or a level. */
  othersOf<Name extends keyof Fields>(name: Name): Fields[Name] | undefined {
    const edit = this.kept[name];
    const saved = this.saved()[name];
    return !edit || isSame(saved, edit.over) || isSame(saved, edit.own) ? undefined : saved;
  }

  set<Name extends keyof Fields>(name: Name, own: Fields[Name]) {
    this.draft.content = { ...this.kept, [name]: { own, over: this.saved()[name] } };
  }

  /** The fields that are to be other than the service has them. */
  get changed(): readonly (keyof Fields)[] {
    return this.names.filter((name) => !isSame(this.get(name), this.saved()[name]));
  }

  /**
   * Reads what the service holds now, then lets `send` lay these edits over it. Where somebody else
   * has changed one of these fields since the user saw it, nothing is sent.
   */
  async save<Reply>(read: () => Promise<unknown>, send: () => Promise<Reply>): Promise<Reply> {
    const seen = new Map(this.names.map((name) => [name, this.saved()[name]]));
    await read();
    const isOvertaken = [...seen].some(
      ([name, before]) => this.othersOf(name) !== undefined && !isSame(this.saved()[name], before),
    );
    if (isOvertaken) throw new Overtaken();
    const sent = new Map(this.names.map((name) => [name, this.get(name)]));
    const reply = await send();
    this.settle(sent);
    return reply;
  }

  clear() {
    this.draft.content = undefined;
  }

  /** What was entered while it was being sent stays, as entered over that. */
  private settle(sent: ReadonlyMap<keyof Fields, unknown>) {
    const left = this.names.flatMap((name) => {
      const own = this.get(name);
      const over = sent.has(name) ? sent.get(name) : this.kept[name]?.over;
      return isSame(own, over) ? [] : [[name, { own, over }]];
    });
    this.draft.content = left.length > 0 ? Object.fromEntries(left) : undefined;
  }

  private get kept(): KeptEdits {
    return this.draft.content ?? {};
  }

  private get names(): readonly (keyof Fields)[] {
    return Object.keys(this.kept) as (keyof Fields)[];
  }
}

const isSame = compareStructural;

function joined(theirs: unknown, own: unknown): unknown {
  if (typeof theirs !== 'string' || typeof own !== 'string') return own;
  if (own.includes(theirs)) return own;
  return theirs.includes(own.trim()) ? theirs : `${theirs}\n${own}`;
}
