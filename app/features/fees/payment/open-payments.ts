import type { AppStorage } from '#session/app-storage.ts';
import type { OpenPayment } from '#session/records.ts';
import { periodKey } from '../records';
import type { FeePayment } from '../requests';

/*
 * The names of payments of which nobody knows yet whether they are booked. They stay on the device:
 * she may reload the app while one is under way, or try again in another window.
 */

type Paid = Pick<FeePayment, 'studentId' | 'periods'>;

const openPayments = (storage: AppStorage) => storage.read('openPayments') ?? [];

/** A period may be known only by the identifier that it has for all children. */
const keysOf = ({ studentId, periods }: Paid) =>
  periods.map((period) => `${studentId} ${periodKey(period)}`);

/** Whether a payment is for any of these periods, too. */
export function isFor(paid: Paid): (one: OpenPayment) => boolean {
  const keys = keysOf(paid);
  return ({ periods = [] }) => periods.some((key) => keys.includes(key));
}

export function nameOf(storage: AppStorage, paid: Paid): string | undefined {
  return openPayments(storage).find(isFor(paid))?.name;
}

export function keepName(storage: AppStorage, name: string, paid: Paid) {
  storage.write('openPayments', [...openPayments(storage), { name, periods: keysOf(paid) }]);
}

export function endNames(storage: AppStorage, isOver: (one: OpenPayment) => boolean) {
  storage.write(
    'openPayments',
    openPayments(storage).filter((one) => !isOver(one)),
  );
}
