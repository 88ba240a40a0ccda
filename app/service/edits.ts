import { compareStructural as isSame, makeAutoObservable } from 'mobx';
import { mergeLines } from '#text/merge-lines.ts';
import { Overtaken, wasLost } from './error';

/** What the user has entered. */
interface Edit {
  readonly own: unknown;
  /** What the service had then, and what attempts without an answer may have left there. */
  readonly over: readonly unknown[];
}

export type KeptEdits = Readonly<Partial<Record<PropertyKey, Edit>>>;

/**
 * What was entered over a record of the service, field by field. All else stays as the service has
 * it, so that a save never brings back what somebody else has changed meanwhile.
 */
export class Edits<Fields extends object> {
  /** What stood in a field when the user entered it, until its save has told her what is new. */
  readonly #entered: Partial<Fields> = {};

  constructor(
    /** Where they are kept; it may outlive the page. */
    private readonly draft: { content: KeptEdits | undefined },
    /** All fields as the service has them, as far as that is known. */
    private readonly saved: () => Fields,
  ) {
    makeAutoObservable<this, 'draft' | 'saved'>(this, { draft: false, saved: false });
  }

  /** What the field shows. Where two have written over the same text, the words of both. */
  get<Name extends keyof Fields>(name: Name): Fields[Name] {
    const edit = this.kept[name];
    if (!edit) return this.saved()[name];
    const others = this.othersOf(name);
    return (others === undefined ? edit.own : joined(others, edit)) as Fields[Name];
  }

  /** What somebody else has entered since; stands beneath a number or a level. */
  othersOf<Name extends keyof Fields>(name: Name): Fields[Name] | undefined {
    const edit = this.kept[name];
    const saved = this.saved()[name];
    const isOwn = !edit || [edit.own, ...edit.over].some((value) => isSame(value, saved));
    return isOwn ? undefined : saved;
  }

  /**
   * For a field that shows nothing new while the user is in it: she writes over what stands there
   * now, not over what somebody else may write meanwhile.
   */
  enter(name: keyof Fields) {
    this.#entered[name] = this.saved()[name];
  }

  /** What the service has, as far as the user has seen it. */
  seen(): Fields {
    return { ...this.saved(), ...this.#entered };
  }

  set<Name extends keyof Fields>(name: Name, own: Fields[Name]) {
    const [, ...tried] = this.kept[name]?.over ?? [];
    const seen = this.seen()[name];
    const isThere = isSame(own, seen) || isSame(own, this.saved()[name]);
    if (tried.length === 0 && isThere) this.drop(name);
    else this.keep({ [name]: { own, over: [seen, ...tried] } });
  }

  /** The fields that are to be other than the service has them, or may have them. */
  get changed(): readonly (keyof Fields)[] {
    return this.names.filter((name) => {
      const isTried = (this.kept[name]?.over.length ?? 0) > 1;
      return isTried || !isSame(this.get(name), this.saved()[name]);
    });
  }

  /**
   * Reads what the service holds now, then lets `send` lay these edits over it. Where somebody else
   * has changed one of these fields since the user saw it, nothing is sent.
   */
  async save<Reply>(read: () => Promise<unknown>, send: () => Promise<Reply>): Promise<Reply> {
    const seen = this.seen();
    await read();
    const { names } = this;
    const isOvertaken = names.some(
      (name) => this.othersOf(name) !== undefined && !isSame(this.saved()[name], seen[name]),
    );
    this.forgetEntered(names);
    if (isOvertaken) throw new Overtaken();

    const sent = Object.fromEntries(
      names.map((name) => {
        const own = this.get(name);
        return [name, { own, over: [this.saved()[name], own] }];
      }),
    );
    this.keep(sent);
    try {
      const reply = await send();
      // Whoever is back in one of these fields has seen what was sent.
      this.forgetEntered(names);
      this.settle(sent);
      return reply;
    } catch (error) {
      // What was refused has left nothing there.
      if (!wasLost(error)) this.settle({});
      throw error;
    }
  }

  clear() {
    this.draft.content = undefined;
  }

  /** Gives up what was entered in one field. */
  drop(name: keyof Fields) {
    const { [name]: dropped, ...others } = this.kept;
    this.draft.content = others;
  }

  /** What the service hasn't got stays, as entered over what it has. */
  private settle(arrived: KeptEdits) {
    const left = this.names.flatMap((name) => {
      const edit = this.kept[name];
      if (!edit || edit === arrived[name]) return [];
      return [[name, { own: edit.own, over: [arrived[name]?.own ?? edit.over[0]] }]];
    });
    this.draft.content = left.length > 0 ? Object.fromEntries(left) : undefined;
  }

  private forgetEntered(names: readonly (keyof Fields)[]) {
    for (const name of names) delete this.#entered[name];
  }

  private keep(edits: KeptEdits) {
    this.draft.content = { ...this.kept, ...edits };
  }

  private get kept(): KeptEdits {
    return this.draft.content ?? {};
  }

  private get names(): readonly (keyof Fields)[] {
    return Object.keys(this.kept) as (keyof Fields)[];
  }
}

function joined(theirs: unknown, { own, over }: Edit): unknown {
  if (typeof theirs !== 'string' || typeof own !== 'string') return own;
  if (own.includes(theirs)) return own;
  if (theirs.includes(own.trim())) return theirs;
  return mergeLines(
    theirs,
    over.map((text) => `${text ?? ''}`),
    own,
  );
}
