import type { AppStorage } from '#session/app-storage.ts';
import type { OpenPayment } from '#session/records.ts';
import { periodKey, type StudentPeriodFee } from '../records';

/*
 * The names of payments of which nobody knows yet whether they are booked. They stay on the device:
 * she may reload the app while one is under way, or try again in another window.
 */

const openPayments = (storage: AppStorage) => storage.read('openPayments') ?? [];

/** The name of one for any of these periods. */
export function nameOf(
  storage: AppStorage,
  periods: readonly StudentPeriodFee[],
): string | undefined {
  const keys = periods.map(periodKey);
  return openPayments(storage).find((one) => one.periods?.some((key) => keys.includes(key)))?.name;
}

export function keepName(storage: AppStorage, name: string, periods: readonly StudentPeriodFee[]) {
  const added = { name, periods: periods.map(periodKey) };
  storage.write('openPayments', [...openPayments(storage), added]);
}

export function endNames(storage: AppStorage, isOver: (one: OpenPayment) => boolean) {
  storage.write(
    'openPayments',
    openPayments(storage).filter((one) => !isOver(one)),
  );
}
