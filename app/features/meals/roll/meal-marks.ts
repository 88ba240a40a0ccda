import { observable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken, wasLost } from '#service/error.ts';
import { randomId } from '#service/random-id.ts';
import { type AsRead, OwnWrites } from '#state/own-writes.ts';
import { formatDate } from '#text/dates.ts';
import { formatNameWithDetail } from '#text/names.ts';
import type { MealLedgerEntry, MealStatus } from '../records';
import { type ClassMeal, fetchLedger, type MealMark, markMeal } from '../requests';

/** Milliseconds after which a reading that hangs no longer holds up the next one. */
const PATIENCE = 3000;

/**
 * Who has eaten, as tapped on this phone. It is sent also after its page has closed, and shows on
 * every roll.
 */
export class MealMarks {
  /** What was tapped last, until its write has ended. */
  readonly #wanted = observable.map<string, MealStatus>();
  readonly #written = new OwnWrites<MealStatus>();
  /** What was sent without an answer, and may still arrive. */
  readonly #unanswered = new Map<string, MealMark>();
  readonly #readings = new Map<string, () => Promise<MealLedgerEntry[]>>();

  constructor(private readonly app: App) {}

  read(of: ClassMeal, signal: AbortSignal): Promise<AsRead<MealLedgerEntry[]>> {
    return this.#written.reading(fetchLedger(this.app.service, of, signal));
  }

  /** What was tapped or written here since the child was read goes over what the service told. */
  statusOf(of: ClassMeal, child: MealLedgerEntry, writes: number): MealStatus | undefined {
    const key = keyOf(of, child.studentId);
    return this.#wanted.get(key) ?? this.#written.since(writes, key) ?? child.status;
  }

  /** Another tap on the same child while this one is on its way goes after it. */
  async mark(of: ClassMeal, seen: MealLedgerEntry, status: MealStatus): Promise<void> {
    const key = keyOf(of, seen.studentId);
    const isRunning = this.#wanted.has(key);
    this.#wanted.set(key, status);
    if (isRunning) return;
    const wanted = () => this.#wanted.get(key) ?? status;
    const write = () => this.#write(of, seen, wanted);
    await this.app.task(write, { key: `meal ${key}`, changes: ['meals'] });
    this.#wanted.delete(key);
  }

  async #write(of: ClassMeal, seen: MealLedgerEntry, wanted: () => MealStatus): Promise<void> {
    const key = keyOf(of, seen.studentId);
    const late = this.#unanswered.get(key)?.status;
    let held = await this.#held(of, seen.studentId);
    // It has arrived.
    if (held === late) this.#unanswered.delete(key);
    if (held !== undefined && ![seen.status, late, wanted()].includes(held)) {
      // A colleague's.
      this.#written.add(key, held);
      throw new Overtaken(formatNameWithDetail(seen.fullName, seen.nickName));
    }
    while (held !== wanted() || this.#unanswered.has(key)) {
      const status = wanted();
      try {
        await this.#send(of, { studentId: seen.studentId, status, name: randomId() });
        held = status;
      } catch (error) {
        // What she has tapped since is still to be sent.
        if (status === wanted()) throw error;
      }
    }
    this.#written.add(key, held);
  }

  async #send(of: ClassMeal, mark: MealMark): Promise<void> {
    const { service } = this.app;
    const key = keyOf(of, mark.studentId);
    const earlier = this.#unanswered.get(key);
    // It may still arrive after the new one. Sent again under its name now, it can't be done later.
    if (earlier) await markMeal(service, of, earlier).catch(() => {});
    this.#unanswered.delete(key);
    const isThere = async () => (await this.#held(of, mark.studentId)) === mark.status;
    await surely(() => markMeal(service, of, mark), isThere).catch((error) => {
      if (wasLost(error)) this.#unanswered.set(key, mark);
      throw error;
    });
  }

  /** What the service has of a child now. */
  async #held(of: ClassMeal, studentId: string): Promise<MealStatus | undefined> {
    const key = keyOf(of, of.classroomId);
    const read = this.#readings.get(key) ?? inTurn(() => fetchLedger(this.app.service, of));
    this.#readings.set(key, read);
    return (await read()).find((child) => child.studentId === studentId)?.status;
  }
}

export function mealMarks(app: App): MealMarks {
  return app.drafts.keep('meal marks', () => new MealMarks(app));
}

/** A child's key doesn't name the class: in an extra class the child has the same mark. */
function keyOf({ mealId, date }: ClassMeal, id: string): string {
  return `${formatDate(date)} ${mealId} ${id}`;
}

/**
 * Whoever asks while a reading is under way shares the next one with all others who do: the first
 * may be older than the question.
 */
function inTurn<Value>(read: () => Promise<Value>): () => Promise<Value> {
  let last: Promise<unknown> | undefined;
  let next: Promise<Value> | undefined;
  const readNext = async () => {
    await last;
    next = undefined;
    const reading = read();
    const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
    last = Promise.race([reading.catch(() => {}), patience]);
    return reading;
  };
  return () => {
    next ??= readNext();
    return next;
  };
}
