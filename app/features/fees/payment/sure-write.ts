import { compareStructural } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError, wasCancelled } from '#service/error.ts';
import { periodKey, type StudentPeriodFee } from '../records';
import { type ChildPeriodsQuery, fetchStudentPeriodFees } from '../requests';

const KEY = 'fees';
const CHANGED = 'Khoản thu đã thay đổi, vui lòng xem lại trước khi tiếp tục';

interface SureWrite<Row> {
  /** What the service holds of that which is to be changed. */
  read: () => Promise<Row[]>;
  /** The same as the user saw it when deciding. */
  seen: Row[];
  write: () => Promise<void>;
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
export async function writeSurely<Row>(
  app: App,
  { read, seen, write, success }: SureWrite<Row>,
): Promise<boolean> {
  const countChanged = async () => {
    const now = await read();
    return seen.filter((row, place) => !compareStructural(row, now[place])).length;
  };
  const warn = (text: string) => app.toasts.show('error', text);
  const work = async () => {
    if ((await countChanged()) > 0) {
      warn(CHANGED);
      return true;
    }
    try {
      await write();
    } catch (error) {
      if (!mayBeDone(error)) throw error;
      const changed = await countChanged().catch(() => undefined);
      if (changed === 0) throw error;
      if (changed === undefined) {
        warn('Mất kết nối: chưa rõ đã ghi nhận hay chưa. Hãy thử lại để kiểm tra');
        return false;
      }
      if (changed < seen.length) {
        warn(CHANGED);
        return true;
      }
    }
    app.toasts.show('success', success);
    return true;
  };
  return (await app.task(work, { key: KEY, cover: true, changes: ['fees'] })) ?? false;
}

/** These periods must still stand as the user has seen them. */
export function asSeen(
  { service }: App,
  query: ChildPeriodsQuery,
  periods: readonly StudentPeriodFee[],
) {
  const figures = (now: readonly StudentPeriodFee[]) =>
    periods.map((period) => {
      const found = now.find((one) => periodKey(one) === periodKey(period));
      return found && [found.TotalAmount, found.TotalPaymentAmount, found.TotalRemainingAmount];
    });
  const read = async () => figures(await fetchStudentPeriodFees(service, query));
  return { read, seen: figures(periods) };
}

/** Nobody may leave before the outcome is known. */
export function isWritingFees(app: App): boolean {
  return app.isWriting(KEY);
}

function mayBeDone(error: unknown): boolean {
  if (wasCancelled(error)) return false;
  return error instanceof ServiceError && (error.kind !== 'refused' || error.status >= 500);
}
