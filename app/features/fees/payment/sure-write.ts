import { compareStructural } from 'mobx';
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { periodKey, type StudentPeriodFee } from '../records';
import { type ChildPeriodsQuery, fetchStudentPeriodFees } from '../requests';

const KEY = 'fees';

interface SureWrite<Held> {
  /** What it is about: these periods of a child, or a payment. */
  about: readonly unknown[];
  /** What is written there: another try of the same is no second write. */
  content: readonly unknown[];
  /** What the service holds of that which is to be changed. */
  read: () => Promise<Held>;
  /** The same as the user saw it when deciding. */
  seen: Held;
  /** Whether it is as this write leaves it. */
  isDone: (now: Held) => boolean;
  write: (name: string) => Promise<void>;
  /** The toast when it is done. */
  success: string;
}

/**
 * Moves money, or says how it came in, and never twice. Nothing is sent unless the service still
 * holds what the user has seen: somebody else, or an earlier try whose answer was lost, may have
 * done it. When the answer is lost now, the service is asked what became of it.
 *
 * True when what the user has seen is out of date, by this write or another.
 */
export async function writeSurely<Held>(
  app: App,
  { about, content, read, seen, isDone, write, success }: SureWrite<Held>,
): Promise<boolean> {
  // What got no answer may still be under way when the user comes back from another family.
  const { attempt } = app.drafts.at(`${KEY} ${about.join(' ')}`);
  let isSent = false;
  const look = async () => {
    const now = await read();
    const isAsSeen = compareStructural(now, seen);
    if (isAsSeen && !isSent) return undefined;
    if (isDone(now)) return 'done';
    if (isAsSeen) throw new Error('The service may still be at it');
    return 'changed';
  };
  const send = async ({ name }: Entry) => {
    if (await look()) return 'changed';
    isSent = true;
    await write(name);
    return 'done';
  };
  const work = async () => {
    // Two windows could else both find that nothing has been paid yet.
    const outcome = await app.session.storage.alone(KEY, () => attempt.add(content, send, look));
    if (outcome === 'done') app.toasts.show('success', success);
    else app.tellFailure(new Overtaken());
    return true;
  };
  return (await app.task(work, { key: KEY, cover: true, changes: ['fees'] })) ?? false;
}

/**
 * These periods must still stand as the user has seen them. `collected` tells how much will have
 * been collected of each.
 */
export function asSeen(
  { service }: App,
  query: ChildPeriodsQuery,
  periods: readonly StudentPeriodFee[],
  collected: (period: StudentPeriodFee) => number,
) {
  const figures = (now: readonly StudentPeriodFee[]) =>
    periods.map((period) => {
      const found = now.find((one) => periodKey(one) === periodKey(period));
      return found && [found.TotalAmount, found.TotalPaymentAmount, found.TotalRemainingAmount];
    });
  const seen = figures(periods);
  const after = periods.map(collected);
  return {
    about: [query.studentId, ...periods.map(periodKey)],
    content: [...seen.flat(), ...after],
    read: async () => figures(await fetchStudentPeriodFees(service, query)),
    seen,
    // Smaller than any coin is only what the service has rounded.
    isDone: (now: typeof seen) =>
      now.every((figures, index) => Math.abs((figures?.[1] ?? 0) - (after[index] ?? 0)) < 1),
  };
}

/** Nobody may leave before the outcome is known. */
export function isWritingFees(app: App): boolean {
  return app.isWriting(KEY);
}
