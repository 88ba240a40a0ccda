/*
 * Keeps the bills of a school's children, with their payments, and the bank accounts that money
 * goes to. billsOf goes through the periods and children, makes a Bill where there is something
 * charged, and lets payEarlier add the payments that have already come in. A bill stores its total
 * and its payments; what is paid, what remains and the status are computed from these on each
 * read. Later changes go through pay and cancel.
 */
import { between, draw, guid, pick } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import { picture } from '../data/pictures';
import { perSchool, type School } from '../school';
import { type Item, makePeriods, type Period } from './charges';

export const PaymentMethod = { cash: 1, transfer: 2, gateway: 3 } as const;
export const PaymentStatus = { nothingDue: 0, open: 1, paid: 2 } as const;
export const Confirmation = { notSent: 0, waiting: 1, confirmed: 2 } as const;

export interface Payment {
  PaymentId: string;
  PaymentDate: string;
  PaymentMethod: number;
  PaymentAmount: number;
  /**
   * payEarlier fills in this and AccountId for transfers only; for the other methods both are
   * null.
   */
  BankAccount: string | null;
  AccountId: string | null;
}

/** What one child owes for one period, and what has been paid of it. */
export class Bill {
  /**
   * Made from period and child, so it is unique to the pair. It also seeds the draws for photo and
   * payments, which therefore differ from bill to bill.
   */
  readonly FeeStudentId: string;
  readonly total: number;
  /**
   * The array stays the same for the life of the bill; only its content changes.
   */
  readonly payments: Payment[] = [];
  /** The parents have sent a photo of their transfer. */
  readonly photo: string | null;
  #confirmed = false;

  constructor(
    readonly child: Child,
    readonly period: Period,
    readonly items: Item[],
  ) {
    this.FeeStudentId = guid(period.FeePeriodId, child.StudentId);
    this.total = sum(items, ({ TotalAmount }) => TotalAmount);
    // Needs id and total, so it comes after both. A bill with nothing to pay never has a photo.
    const hasPhoto = this.total > 0 && draw(this.FeeStudentId, 'photo') < 0.1;
    this.photo = hasPhoto ? picture('photo', this.FeeStudentId) : null;
  }

  get paid(): number {
    return sum(this.payments, ({ PaymentAmount }) => PaymentAmount);
  }

  /**
   * Stays at 0 when too much was paid: 1,670,000 paid on 1,620,000 leaves 0, and the bill counts
   * as paid.
   */
  get remaining(): number {
    return Math.max(0, this.total - this.paid);
  }

  /**
   * Zero is checked first, or the bill of a free child would count as paid without any payment.
   */
  get status(): number {
    if (this.total === 0) return PaymentStatus.nothingDue;
    return this.remaining > 0 ? PaymentStatus.open : PaymentStatus.paid;
  }

  /**
   * Without a photo there is nothing to confirm, so a paid bill can still say notSent.
   */
  get confirmation(): number {
    if (!this.photo) return Confirmation.notSent;
    return this.#confirmed ? Confirmation.confirmed : Confirmation.waiting;
  }

  pay(payment: Omit<Payment, 'PaymentId'>) {
    // The number of earlier payments goes into the id, so it must be read before the push. It
    // keeps two payments with the same date apart.
    const PaymentId = guid(this.FeeStudentId, 'payment', this.payments.length, payment.PaymentDate);
    this.payments.push({ PaymentId, ...payment });
    // Any payment confirms the photo, also one that covers only a part.
    this.#confirmed = true;
  }

  /**
   * Removes all payments at once. The photo stays, so a bill that has one goes back to waiting.
   */
  cancel() {
    this.payments.length = 0;
    this.#confirmed = false;
  }
}

/** Every bill of the last months, the newest period first. */
export const billsOf = perSchool((school) => {
  const now = timeText(school.now());
  const periods = makePeriods(school.id, school.now());
  return periods.flatMap((period) =>
    school.children.flatMap((child) => {
      const items = period.itemsOf(child);
      // No items means no bill. A free child has items, though, and so gets a bill with a total of
      // 0.
      if (items.length === 0) return [];
      const bill = new Bill(child, period, items);
      payEarlier(school, bill, now);
      return bill;
    }),
  );
});

/** Where families send money to. Not the first one is the usual one. */
export const accountsOf = perSchool((school) => {
  const account = (bank: string, number: string, owner = school.name.toUpperCase()) => ({
    AccountId: guid(school.id, 'account', number),
    Account: `${bank} - ${number} - ${owner}`,
    PaymentBankCode: bank.slice(0, 3).toUpperCase(),
  });
  const longName =
    'Ngân hàng TMCP Ngoại thương Việt Nam, chi nhánh Ba Đình, phòng giao dịch Nguyễn Trãi';
  const usual = account(longName, '0011 0042 33891');
  return {
    AccountId: usual.AccountId,
    BankAccountList: [
      account('BIDV', '1201 0000 345 678'),
      usual,
      account('Techcombank', '1903 2211 0099', 'NGUYỄN THỊ HẠNH'),
    ],
  };
});

/**
 * Gives 0 for no rows, so a bill without payments has paid 0.
 */
export function sum<Row>(rows: readonly Row[], amountOf: (row: Row) => number): number {
  return rows.reduce((total, row) => total + amountOf(row), 0);
}

/** How many have paid by now: of this month, of the last one, … */
const PAID = [0.6, 0.92, 0.99, 0.99];

/** Some pay in parts, a few too much. */
function payEarlier(school: School, bill: Bill, now: string) {
  const { FeeStudentId, total, photo } = bill;
  const { monthsAgo } = bill.period;
  // One draw decides whether the bill is paid and how, so the ranges below belong together: under
  // 0.05 too much, under 0.15 in two parts, above that in one sum.
  const fate = draw(FeeStudentId, 'paid');
  // In the current month, a bill with a photo stays unpaid and so waits for confirmation. Months
  // older than the list have a limit of 1.
  if (total === 0 || (photo && monthsAgo === 0) || fate > (PAID[monthsAgo] ?? 1)) return;
  const parts = fate < 0.05 ? [total + 50_000] : fate < 0.15 ? halves(total) : [total];
  // Only in the current month can the second part be missing. With a draw of 0.12 and a total of
  // 1,620,000, only the first 810,000 is paid, and the bill stays open.
  const isInPart = monthsAgo === 0 && fate > 0.1 && fate < 0.15;
  for (const [index, PaymentAmount] of (isInPart ? parts.slice(0, 1) : parts).entries()) {
    const { cash, transfer, gateway } = PaymentMethod;
    const method = pick([cash, transfer, transfer, gateway], FeeStudentId, index);
    const account = method === transfer ? accountsOf(school).BankAccountList[0] : undefined;
    bill.pay({
      PaymentDate: paymentTime(bill, index, now),
      PaymentMethod: method,
      PaymentAmount,
      BankAccount: account?.Account ?? null,
      AccountId: account?.AccountId ?? null,
    });
  }
}

function halves(total: number): number[] {
  // The first part is rounded down to full thousands and the second takes the rest, so both add up
  // to the total: 519,250 gives 259,000 and 260,250.
  const first = Math.floor(total / 2000) * 1000;
  return [first, total - first];
}

/** In the first days of its month, but never in the future. */
function paymentTime({ period, FeeStudentId }: Bill, index: number, now: string): string {
  // The second part is moved by three days. The day can't pass 13, so it exists in each month.
  const day = between(1, 10, FeeStudentId, 'day', index) + index * 3;
  const [hour, minute] = [between(7, 16, FeeStudentId, index), between(0, 59, FeeStudentId, index)];
  const [month, date, hours, minutes] = [period.month, day, hour, minute].map((value) =>
    String(value).padStart(2, '0'),
  );
  const time = `${period.year}-${month}-${date}T${hours}:${minutes}:00`;
  // Compares texts, not dates. This works because year, month, day and time stand in that order
  // with leading zeros, and it needs the same form from timeText.
  return time < now ? time : now;
}
