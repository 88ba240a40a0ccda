import type { App } from '#app.ts';
import { Overtaken, ServiceError, wasRefused } from '#service/error.ts';
import { randomId } from '#service/random-id.ts';
import type { Service } from '#service/service.ts';
import { isSameDate, readServerTime } from '#text/dates.ts';
import { cameBy, periodKey, type StudentPeriodFee } from '../records';
import {
  type ChildPeriodsQuery,
  type FeePayment,
  fetchPaymentHistory,
  fetchStudentPeriodFees,
  postFeePayment,
} from '../requests';
import { endNames, keepName, nameOf } from './open-payments';

/**
 * Takes money from a family, and never twice.
 *
 * Where no answer comes, the payment may be under way for minutes. Until the books show it, every
 * other one for any of its periods goes out under its name, whatever its amount, day and way: of
 * those with one name the server does only one, and answers them all alike.
 */
export async function pay(
  { service, storage }: App,
  query: ChildPeriodsQuery,
  payment: FeePayment,
): Promise<void> {
  const earlier = nameOf(storage, payment);
  const name = earlier ?? randomId();
  const end = () => endNames(storage, (one) => one.name === name);
  // What she is told as long as the books don't show it.
  let failure: unknown = earlier && new ServiceError('lost');
  const look = () =>
    isBooked(service, query, payment).catch((error) => {
      throw error instanceof Overtaken ? error : (failure ?? error);
    });

  if (await look()) {
    // A colleague's payment may look just like it.
    if (!earlier) throw new Overtaken();
    return end();
  }
  keepName(storage, name, payment);
  try {
    await postFeePayment(service, payment, name);
    end();
    if (!earlier) return;
    // The answer may be that to the earlier one, which somebody has cancelled since.
  } catch (error) {
    if (wasRefused(error)) {
      end();
      throw error;
    }
    failure ??= error;
  }
  if (!(await look())) throw failure;
  end();
}

/** Fails when the periods stand neither as she has seen them nor as this payment leaves them. */
async function isBooked(
  service: Service,
  query: ChildPeriodsQuery,
  payment: FeePayment,
): Promise<boolean> {
  const { periods } = payment;
  const now = await fetchStudentPeriodFees(service, query);
  if (periods.every((period) => now.some((one) => isSame(one, period)))) return false;
  // Of all months, the service may list only what is still open. The history has every payment.
  const found = await Promise.all(periods.map((period) => isInHistory(service, payment, period)));
  if (found.includes(false)) throw new Overtaken();
  return true;
}

function isSame(one: StudentPeriodFee, other: StudentPeriodFee): boolean {
  return (
    periodKey(one) === periodKey(other) &&
    one.TotalAmount === other.TotalAmount &&
    one.TotalPaymentAmount === other.TotalPaymentAmount &&
    one.TotalRemainingAmount === other.TotalRemainingAmount
  );
}

async function isInHistory(
  service: Service,
  payment: FeePayment,
  { FeePeriodId: feePeriodId, TotalRemainingAmount = 0 }: StudentPeriodFee,
): Promise<boolean> {
  const { studentId, amount = TotalRemainingAmount, date } = payment;
  const payments = await fetchPaymentHistory(service, { studentId, feePeriodId });
  return payments.some(
    (one) =>
      cameBy(one, payment) &&
      isSameDate(readServerTime(one.PaymentDate), date) &&
      // Smaller than any coin is only what the service has rounded.
      Math.abs((one.PaymentAmount ?? 0) - amount) < 1,
  );
}
