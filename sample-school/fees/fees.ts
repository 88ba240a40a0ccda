/*
 * Serves what children are billed and records what is paid for them. Handlers start from
 * `billsOf(school)`, narrow the bills by month, period, child or id, and build their answers with
 * helpers such as `summaryOf`, `childOf` and `detailOf`. Nothing is stored here: payments,
 * cancellations and corrections act on the bill and payment objects themselves, so later requests
 * read the change from there. Each write checks what was sent before it changes anything, and a
 * failed check throws a refusal.
 */
import {
  array,
  type InferOutput,
  literal,
  minLength,
  minValue,
  never,
  nullable,
  number,
  optional,
  picklist,
  pipe,
  regex,
  strictObject,
  string,
  transform,
  union,
} from 'valibot';
import { guid } from '../data/chance';
import { called } from '../data/names';
import type { School } from '../school';
import { bodyOf, count, endpoints, pageOf, paging, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import {
  accountsOf,
  type Bill,
  billsOf,
  Confirmation,
  PaymentMethod,
  PaymentStatus,
  sum,
} from './fee-book';

/** What families owe and pay. */
export const fees = endpoints();

const FEES = '/apis/g1/kids/fee';
const SCHOOL = '/apis/g1/kids/teacher-mobile/mobile';

const MonthStatus = { open: 1, paid: 2 } as const;

fees.get(`${FEES}/mobile/FeePeriods`, (c) => {
  const bills = billsOf(c.var.school);
  return c.json(
    groups(bills, ({ period }) => period.year).map(([Year, ofYear]) => ({
      Year,
      DataFeePeriod: groups(ofYear, ({ period }) => period.month).map(([, ofMonth]) => {
        // Taken out only to be left off: the list of months goes without these three figures,
        // while `ByMonth` sends the whole summary.
        const { TotalPaymentAmount, CountStudentPayment, CountStudentRemaining, ...month } =
          summaryOf(ofMonth);
        return month;
      }),
    })),
  );
});

const ByMonth = strictObject({ month: count, year: count, confirmType: literal('-1') });
fees.get(`${FEES}/mobile/FeePeriods/ByMonth`, (c) => {
  const { month, year } = queryOf(c, ByMonth);
  const bills = billsIn(c.var.school, month, year);
  // Without this a month that has no bills would look settled, since `summaryOf` finds nobody
  // owing in an empty list and answers `MonthStatus.paid`.
  if (bills.length === 0) return c.json({ FeePeriodData: null, StudentData: null });
  // A child with several bills in the month gets one row. One bill that is still waiting makes the
  // whole row waiting; otherwise the confirmation of the child's first bill stands for them all.
  return c.json({
    FeePeriodData: summaryOf(bills),
    StudentData: groups(bills, ({ child }) => child).map(([, ofChild]) => ({
      ...childOf(ofChild),
      PaymentStatus: statusOf(ofChild),
      TotalAmount: sum(ofChild, ({ total }) => total),
      ConfirmStatus: ofChild.some(isWaiting) ? Confirmation.waiting : ofChild[0]?.confirmation,
    })),
  });
});

const Search = strictObject({ ...paging, keyword: string() });
fees.get(`${FEES}/mobile/FeePeriods/StudentsPaging`, (c) => {
  const { keyword, ...page } = queryOf(c, Search);
  // Among all who have bills, so that whoever pays one of two keeps the place.
  const rows = groups(billsOf(c.var.school), ({ child }) => child).flatMap(([, bills]) => {
    // Only open bills reach `childOf`, and a child without one drops out as the empty array is
    // flattened. The length check also matters because `childOf` reads the first bill without
    // looking whether there is one.
    const open = bills.filter(({ remaining }) => remaining > 0);
    return open.length > 0 ? childOf(open) : [];
  });
  // The keyword narrows the rows before the page is cut, so the paging runs over the matches.
  return c.json(pageOf(called(rows, keyword), page));
});

/** Without a month: all that the child has had to pay. */
const wholeOrEmpty = pipe(string(), regex(/^\d*$/), transform(Number));
const OfChild = strictObject({ month: wholeOrEmpty, year: wholeOrEmpty, studentId: string() });
fees.get(`${SCHOOL}/FeePeriods/StudentsDetailV2`, (c) => {
  const { month, year, studentId } = queryOf(c, OfChild);
  const { school } = c.var;
  const child = school.child(studentId);
  // `Number('')` is 0, so an empty month or year leads to all bills. With "3" and "2024" the
  // schema gives 3 and 2024, and only that month is taken.
  const bills = month && year ? billsIn(school, month, year) : billsOf(school);
  // Compares by identity: it relies on `school.child` returning the very object that the bills
  // hold.
  return c.json(bills.filter((bill) => bill.child === child).map(detailOf));
});

const History = strictObject({ feePeriodId: string(), studentId: string() });
fees.get(`${SCHOOL}/FeeStudents/PaymentHistory`, (c) =>
  c.json(billOf(c.var.school, queryOf(c, History)).payments),
);

/**
 * With '1' the key `bankAccount` may be absent, but no text is accepted for it; with '2' it is
 * required.
 */
const Correction = union([
  strictObject({
    paymentId: string(),
    paymentMethod: literal('1'),
    bankAccount: optional(never()),
  }),
  strictObject({ paymentId: string(), paymentMethod: literal('2'), bankAccount: string() }),
]);
fees.put(`${SCHOOL}/FeeStudents/PaymentHistory`, (c) => {
  const { school } = c.var;
  const sent = queryOf(c, Correction);
  // The request names no child or period, so the payment is looked for among those of all bills.
  const payments = billsOf(school).flatMap((bill) => bill.payments);
  const payment = payments.find(({ PaymentId }) => PaymentId === sent.paymentId);
  if (!payment) throw refusal(404, `No payment "${sent.paymentId}"`);
  // `received` runs first, so a refused account leaves the payment as it was. The assignment then
  // changes the object the bill holds: method and account are replaced, amount and date stay.
  Object.assign(payment, received(school, sent.paymentMethod, sent.bankAccount ?? null));
  return c.json(true);
});

fees.post(`${FEES}/BankAccounts/Mobile/ListAll`, async (c) => {
  const { school } = c.var;
  // `billWith` is called only for its refusal: one unknown id turns the whole request into a 404.
  // The accounts in the answer don't depend on the ids.
  for (const id of await bodyOf(c, pipe(array(string()), minLength(1)))) billWith(school, id);
  return c.json(accountsOf(school));
});

const payment = {
  ListFeePeriodId: string(),
  StudentId: string(),
  FeeStudentIds: pipe(array(string()), minLength(1)),
  PaymentMethod: picklist(['1', '2']),
  PaymentDate: pipe(string(), regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}(\d{3})?$/)),
  BankAccount: nullable(string()),
};
/**
 * The amount may be left out, which stands for paying whatever remains; zero and negative amounts
 * don't pass.
 */
const NewPayment = strictObject({
  ...payment,
  PaymentAmount: optional(pipe(number(), minValue(0.01))),
});
/** It counts every request that arrives: nothing here notices that one was sent twice. */
fees.post(`${SCHOOL}/FeePeriods/PaymentV2`, async (c) => {
  const { school } = c.var;
  const sent = await bodyOf(c, NewPayment);
  // Both this and `received` may throw, so they come before the loop. Otherwise a request could be
  // refused after some of its bills had been paid.
  const bills = billsToPay(school, sent);
  const { PaymentDate } = sent;
  const way = received(school, sent.PaymentMethod, sent.BankAccount);
  for (const bill of bills) {
    // With several periods no amount is sent, and each bill is paid in full: with 500 and 200
    // remaining, the payments are 500 and 200.
    const PaymentAmount = sent.PaymentAmount ?? bill.remaining;
    // The first 19 characters end with the seconds, so "2024-05-10T08:30:00.000" is kept as
    // "2024-05-10T08:30:00".
    bill.pay({ PaymentDate: PaymentDate.slice(0, 19), PaymentAmount, ...way });
  }
  return c.json(true);
});

const Cancellation = strictObject({ feePeriodId: string(), studentId: string() });
fees.post(`${FEES}/mobile/FeeStudents/CancelPayment`, async (c) => {
  const bill = billOf(c.var.school, await bodyOf(c, Cancellation));
  // Read before `cancel`, so that the answer tells what the request found and not what it left.
  const hadPayments = bill.payments.length > 0;
  bill.cancel();
  return c.json(hadPayments ? 1 : 0);
});

function billsIn(school: School, month: number, year: number): Bill[] {
  return billsOf(school).filter(({ period }) => period.month === month && period.year === year);
}

function billOf(school: School, id: { feePeriodId: string; studentId: string }): Bill {
  const found = billsOf(school).find(
    ({ child, period }) =>
      child.StudentId === id.studentId && period.FeePeriodId === id.feePeriodId,
  );
  if (!found) throw refusal(404, `Child "${id.studentId}" is not in period "${id.feePeriodId}"`);
  return found;
}

function billWith(school: School, id: string): Bill {
  const found = billsOf(school).find(({ FeeStudentId }) => FeeStudentId === id);
  if (!found) throw refusal(404, `No FeeStudentId "${id}"`);
  return found;
}

function billsToPay(school: School, sent: InferOutput<typeof NewPayment>): Bill[] {
  const { StudentId: studentId, ListFeePeriodId, FeeStudentIds, PaymentAmount } = sent;
  // Keeps the order of the ids in the text, on which the comparison below depends. A period in
  // which the child has no bill ends in the 404 of `billOf`.
  const bills = ListFeePeriodId.split(';').map((feePeriodId) =>
    billOf(school, { feePeriodId, studentId }),
  );
  // Both lists are compared as comma-joined text, so number and order must agree: periods "p1;p2"
  // need the id of the bill for p1 first.
  if (`${bills.map(({ FeeStudentId }) => FeeStudentId)}` !== `${FeeStudentIds}`) {
    throw refusal(400, 'FeeStudentIds are not those of ListFeePeriodId');
  }
  // One period needs an amount and several must not have one. One without an amount gives true !==
  // false and is refused, as is two with an amount, false !== true.
  if ((bills.length === 1) !== (PaymentAmount !== undefined)) {
    throw refusal(400, 'PaymentAmount belongs to a single period, and to nothing else');
  }
  return bills;
}

/** How money came in, as the history tells it. */
function received(school: School, method: '1' | '2', BankAccount: string | null) {
  const isTransfer = Number(method) === PaymentMethod.transfer;
  const account = accountsOf(school).BankAccountList.find(({ Account }) => Account === BankAccount);
  // Refuses a transfer whose account is not in the list, and any other method that names a listed
  // one.
  if (isTransfer !== !!account) throw refusal(400, `BankAccount is "${BankAccount}"`);
  return { PaymentMethod: Number(method), BankAccount, AccountId: account?.AccountId ?? null };
}

/**
 * Needs at least one bill, all of the same child: person and class come from the first, and the
 * remaining amount is summed over just the bills handed in.
 */
function childOf(bills: readonly Bill[]) {
  const { StudentId, FullName, FirstName, LastName, NickName, ...child } = (bills[0] as Bill).child;
  const { ClassroomId, ClassName, StudentAvatar } = child;
  return {
    ...{ StudentId, FullName, FirstName, LastName, NickName, ClassroomId, ClassName },
    Avatar: StudentAvatar,
    TotalRemainingAmount: sum(bills, ({ remaining }) => remaining),
  };
}

/**
 * The order of the search is the rule: one open bill outweighs any number of paid ones, and
 * `nothingDue` is left when there is neither, as for an empty list.
 */
function statusOf(bills: readonly Bill[]): number {
  const { open, paid, nothingDue } = PaymentStatus;
  return [open, paid].find((one) => bills.some(({ status }) => status === one)) ?? nothingDue;
}

/**
 * A waiting confirmation stops counting once nothing remains to be paid.
 */
function isWaiting({ confirmation, remaining }: Bill): boolean {
  return confirmation === Confirmation.waiting && remaining > 0;
}

/**
 * Counts children, not bills. With three children and four bills, one of them open, it gives 3 in
 * all, 1 remaining and 2 paid, and the month is open. A child with nothing due counts among the
 * paid.
 */
function summaryOf(bills: readonly Bill[]) {
  const children = groups(bills, ({ child }) => child);
  const owing = children.filter(([, ofChild]) => statusOf(ofChild) === PaymentStatus.open);
  return {
    Month: bills[0]?.period.month,
    CountStudent: children.length,
    CountStudentPayment: children.length - owing.length,
    CountStudentRemaining: owing.length,
    CountPeriod: groups(bills, ({ period }) => period).length,
    TotalAmount: sum(bills, ({ total }) => total),
    TotalPaymentAmount: sum(bills, ({ paid }) => paid),
    TotalRemainingAmount: sum(bills, ({ remaining }) => remaining),
    Status: owing.length > 0 ? MonthStatus.open : MonthStatus.paid,
  };
}

function detailOf(bill: Bill) {
  const { FeeStudentId, period, total, paid, remaining, payments, items, photo, status } = bill;
  const { FeePeriodId, FeePeriodName, FeePeriodDate } = period;
  // One item with a refund is enough to add the descriptions; otherwise `false` is spread, which
  // adds no key at all.
  const missed = items.some(({ RefundAmount }) => RefundAmount > 0);
  return {
    ...{ FeeStudentId, FeePeriodId, FeePeriodName, FeePeriodDate },
    TotalAmount: total,
    TotalPaymentAmount: paid,
    TotalRemainingAmount: remaining,
    PaymentStatus: status,
    PaymentDate: payments.at(-1)?.PaymentDate ?? null,
    Details: items.map((item) => ({
      FeePeriodItemId: guid(FeePeriodId, item.FeeItemName),
      ...item,
    })),
    Image: photo,
    BalanceAmount: Math.max(0, paid - total),
    ...(missed && {
      Descriptions: ['Tiền ăn của ngày nghỉ có phép được trừ vào tháng sau.', 'Hạn nộp: ngày 10.'],
    }),
  };
}

/**
 * Groups come in the order in which their keys first appear, and rows keep theirs: keys a, b, a
 * give a with rows 1 and 3, then b with row 2. Objects as keys match by identity. No group is ever
 * empty, which `childOf` relies on.
 */
function groups<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): [Key, Row[]][] {
  const found = new Map<Key, Row[]>();
  for (const row of rows) {
    const group = found.get(keyOf(row));
    if (group) group.push(row);
    else found.set(keyOf(row), [row]);
  }
  return [...found];
}
