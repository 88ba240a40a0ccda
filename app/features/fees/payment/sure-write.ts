import { compareStructural } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError, wasCancelled } from '#service/error.ts';
import { periodKey, type StudentPeriodFee } from '../records';
import { type ChildPeriodsQuery, fetchStudentPeriodFees } from '../requests';

const KEY = 'fees';

interface SureWrite<State> {
  /** What the service holds of that which is to be changed. */
  read: () => Promise<State>;
  /** The same as the user saw it when deciding. */
  seen: State;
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
export async function writeSurely<State>(
  app: App,
  { read, seen, write, success }: SureWrite<State>,
): Promise<boolean> {
  const isAsSeen = async () => compareStructural(await read(), seen);
  const work = async () => {
    if (!(await isAsSeen())) {
      app.toasts.show('error', 'Khoản thu đã thay đổi, vui lòng xem lại trước khi tiếp tục');
      return true;
    }
    try {
      await write();
    } catch (error) {
      if (!mayBeDone(error)) throw error;
      const isUndone = await isAsSeen().catch(() => undefined);
      if (isUndone) throw error;
      if (isUndone === undefined) {
        app.toasts.show(
          'error',
          'Mất kết nối: chưa rõ đã ghi nhận hay chưa. Hãy thử lại để kiểm tra',
        );
        return false;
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
