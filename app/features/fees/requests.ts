/*
 * Turns the fee screens' questions and orders into service calls, each with a schema for its
 * reply. The reads hand back records, partly reshaped by `feeSummary`, and take an optional signal
 * to abort them. The writes return nothing: `demand` turns a reply that says no into an error, so
 * a caller that gets past the `await` knows that the service agreed. Missing `FeeStudentId`s are
 * left out of a request, while the other ids go through `known`.
 */
import { TIME } from '#service/date-forms.ts';
import { ServiceError } from '#service/error.ts';
import { known } from '#service/groups.ts';
import { bool, int, list, pageOf } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import type { Page } from '#state/paged-list.ts';
import { formatDate, readServerTime } from '#text/dates.ts';
import { searchedName } from '#text/names.ts';
import {
  BankAccountListReply,
  EConfirmPaymentStatus,
  FeeStudentRecord,
  feeSummary,
  MonthFeeReply,
  type MonthFeeSummary,
  PaymentHistoryRecord,
  type StudentFeeSummary,
  StudentPeriodFee,
  type Way,
} from './records';

const SCHOOL = 'teacher-mobile/mobile';

export interface Month {
  month: number;
  year: number;
}

export interface FeeMonth {
  summary: MonthFeeSummary;
  students: StudentFeeSummary[];
}

export async function fetchFeeMonth(
  service: Service,
  { month, year }: Month,
  signal?: AbortSignal,
): Promise<FeeMonth> {
  // Asks for the children whatever their confirmation status is.
  const query = { month, year, confirmType: EConfirmPaymentStatus.all };
  const options = { query, reply: MonthFeeReply, signal };
  const reply = await service.get('business', 'fee/mobile/FeePeriods/ByMonth', options);
  // A reply lacking either part still gives a usable month: an empty summary, whose figures are
  // then undefined, and no children.
  const { FeePeriodData = {}, StudentData = [] } = reply;
  return { summary: FeePeriodData, students: StudentData.map(feeSummary) };
}

/** The children who owe anything, whatever the month. */
export async function fetchFeeStudents(
  service: Service,
  keyword: string,
  { take, skip }: Page,
  signal?: AbortSignal,
): Promise<StudentFeeSummary[]> {
  const query = { take, skip, keyword: searchedName(keyword) };
  const options = { query, reply: pageOf(FeeStudentRecord), signal };
  const students = await service.get('business', 'fee/mobile/FeePeriods/StudentsPaging', options);
  return students.map(feeSummary);
}

/** Without a month: all of the child's periods. */
export interface ChildPeriodsQuery extends Partial<Month> {
  studentId: string;
}

export function fetchStudentPeriodFees(
  service: Service,
  { month, year, studentId }: ChildPeriodsQuery,
  signal?: AbortSignal,
): Promise<StudentPeriodFee[]> {
  // A missing month or year is sent as an empty string, not left out.
  const query = { month: month ?? '', year: year ?? '', studentId: known(studentId) };
  const options = { query, reply: list(StudentPeriodFee), signal };
  return service.get('business', `${SCHOOL}/FeePeriods/StudentsDetailV2`, options);
}

/** The newest payment first; before it those without a date. */
export async function fetchPaymentHistory(
  service: Service,
  { studentId, feePeriodId }: { studentId: string; feePeriodId: string | undefined },
  signal?: AbortSignal,
): Promise<PaymentHistoryRecord[]> {
  const query = { feePeriodId: known(feePeriodId), studentId: known(studentId) };
  const options = { query, reply: list(PaymentHistoryRecord), signal };
  const payments = await service.get('business', `${SCHOOL}/FeeStudents/PaymentHistory`, options);
  // A missing or unreadable date counts as the latest. `Number.MAX_VALUE` does what `Infinity`
  // could not: two such payments differ by 0 and keep their order, where `Infinity - Infinity`
  // would give NaN.
  const time = ({ PaymentDate }: PaymentHistoryRecord) =>
    readServerTime(PaymentDate)?.getTime() ?? Number.MAX_VALUE;
  return payments.sort((a, b) => time(b) - time(a));
}

/**
 * The accounts are asked for by the children's fee records, so the answer belongs to these periods
 * and has to be loaded again for others.
 */
export function fetchReceivingAccounts(
  service: Service,
  periods: readonly StudentPeriodFee[],
  signal?: AbortSignal,
): Promise<BankAccountListReply> {
  // `flatMap` drops the missing ids: 'a', undefined, 'b' become ['a', 'b'].
  const body = periods.flatMap(({ FeeStudentId }) => FeeStudentId ?? []);
  const options = { body, reply: BankAccountListReply, signal };
  return service.ask('business', 'fee/BankAccounts/Mobile/ListAll', options);
}

export interface FeePayment extends Way {
  studentId: string;
  periods: readonly StudentPeriodFee[];
  /** Belongs to a single period. Several are collected in full. */
  amount?: number;
  /**
   * Sent with its time of day, not just the day.
   */
  date: Date;
}

/** Under the same name it is made once. */
export async function postFeePayment(
  service: Service,
  payment: FeePayment,
  name: string,
): Promise<void> {
  const { studentId, periods, amount, method, date, account } = payment;
  const FeeStudentIds = periods.flatMap(({ FeeStudentId }) => FeeStudentId ?? []);
  // Period ids travel as one text, such as 'p1;p2', but the `FeeStudentIds` as a list. A single
  // period without such an id sends [''] instead of an empty list; of two periods where only one
  // has the id 'a', the list is ['a']. Cash comes without an account, which is sent as null.
  const body = {
    ListFeePeriodId: periods.map(({ FeePeriodId }) => known(FeePeriodId)).join(';'),
    StudentId: known(studentId),
    FeeStudentIds: periods.length === 1 && !FeeStudentIds.length ? [''] : FeeStudentIds,
    PaymentAmount: amount,
    PaymentMethod: String(method),
    PaymentDate: formatDate(date, TIME),
    BankAccount: account ?? null,
  };
  const path = `${SCHOOL}/FeePeriods/PaymentV2`;
  demand(await service.post('business', path, { body, reply: bool, name }));
}

/** Takes back all that was collected of this period. */
export async function cancelPayment(
  service: Service,
  studentId: string,
  { FeePeriodId }: StudentPeriodFee,
): Promise<void> {
  const body = { feePeriodId: known(FeePeriodId), studentId: known(studentId) };
  const path = 'fee/mobile/FeeStudents/CancelPayment';
  // This call answers with a number instead of a boolean, and anything but 1 counts as refused.
  demand((await service.post('business', path, { body, reply: int })) === 1);
}

/** Corrects how a payment came in. */
export async function putPaymentHistory(
  service: Service,
  { PaymentId }: PaymentHistoryRecord,
  { method, account }: Way,
): Promise<void> {
  const query = { paymentId: known(PaymentId), paymentMethod: method, bankAccount: account };
  const path = `${SCHOOL}/FeeStudents/PaymentHistory`;
  demand(await service.put('business', path, { query, reply: bool }));
}

/**
 * A refusal arrives as an ordinary reply, so without this check it would pass for success.
 */
function demand(done: boolean) {
  if (!done) throw new ServiceError('refused');
}
