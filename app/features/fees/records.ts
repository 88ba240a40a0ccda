import { picklist } from 'valibot';
import { int, list, number, type Read, record, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';

/** A period or a child's month; any other value counts as collected. */
export const PaymentStatus = { open: 1, paid: 2 } as const;

export const MonthStatus = { open: 1, paid: 2 } as const;

export const EPaymentMethod = {
  notPayment: 0,
  cash: 1,
  transfer: 2,
  paymentGateway: 3,
} as const;
export type EPaymentMethod = (typeof EPaymentMethod)[keyof typeof EPaymentMethod];

export const methodLabels: Record<EPaymentMethod, string> = {
  [EPaymentMethod.notPayment]: '',
  [EPaymentMethod.cash]: 'Tiền mặt',
  [EPaymentMethod.transfer]: 'Chuyển khoản',
  [EPaymentMethod.paymentGateway]: 'Cổng thanh toán',
};

/** Whether a payment that the parents have reported waits for the school's word. */
export const EConfirmPaymentStatus = { all: -1, notSend: 0, waiting: 1, confirmed: 2 } as const;
export type EConfirmPaymentStatus =
  (typeof EConfirmPaymentStatus)[keyof typeof EConfirmPaymentStatus];

export const FeeStudentRecord = record({
  ...studentFields,
  Avatar: text,
  PaymentStatus: int,
  TotalAmount: number,
  TotalRemainingAmount: number,
  ConfirmStatus: picklist(Object.values(EConfirmPaymentStatus)),
});

/** What a child's family has to pay, in a month or altogether. */
export interface StudentFeeSummary extends StudentSummary {
  paymentStatus?: number | undefined;
  totalAmount?: number | undefined;
  totalRemainingAmount?: number | undefined;
  confirmStatus?: EConfirmPaymentStatus | undefined;
}

/** Only a child's month can be; whoever is found by name owes something. */
export function isCollected({ paymentStatus }: StudentFeeSummary): boolean {
  return paymentStatus !== undefined && paymentStatus !== PaymentStatus.open;
}

export function feeSummary(raw: Read<typeof FeeStudentRecord>): StudentFeeSummary {
  return {
    ...studentSummary(raw),
    avatarUrl: raw.Avatar,
    paymentStatus: raw.PaymentStatus,
    totalAmount: raw.TotalAmount,
    totalRemainingAmount: raw.TotalRemainingAmount,
    confirmStatus: raw.ConfirmStatus,
  };
}

const MonthFeeSummary = record({
  TotalPaymentAmount: number,
  CountStudent: int,
  CountStudentPayment: int,
  CountStudentRemaining: int,
  CountPeriod: int,
  TotalRemainingAmount: number,
  TotalAmount: number,
  Status: int,
});
export type MonthFeeSummary = Read<typeof MonthFeeSummary>;

export const MonthFeeReply = record({
  FeePeriodData: MonthFeeSummary,
  StudentData: list(FeeStudentRecord),
});

const FeePeriodItem = record({
  FeeItemName: text,
  TotalAmount: number,
  NotePaymentAmount: text,
  NoteDiscountAmount: text,
  NoteAmountRefund: text,
});
export type FeePeriodItem = Read<typeof FeePeriodItem>;

/** What one child owes for one period, and what was collected of it. */
export const StudentPeriodFee = record({
  FeeStudentId: text,
  FeePeriodId: text,
  FeePeriodName: text,
  TotalAmount: number,
  TotalPaymentAmount: number,
  TotalRemainingAmount: number,
  PaymentDate: text,
  PaymentStatus: int,
  Details: list(FeePeriodItem),
  Image: text,
  Descriptions: list(text),
  /** Collected beyond what was due. */
  BalanceAmount: number,
});
export type StudentPeriodFee = Read<typeof StudentPeriodFee>;

export const PaymentHistoryRecord = record({
  PaymentId: text,
  PaymentDate: text,
  PaymentMethod: picklist(Object.values(EPaymentMethod)),
  PaymentAmount: number,
  BankAccount: text,
  AccountId: text,
});
export type PaymentHistoryRecord = Read<typeof PaymentHistoryRecord>;

/** How money comes in: in cash, or by transfer to an account that is told by its text. */
export interface Way {
  method: EPaymentMethod;
  account?: string | undefined;
}

export function cameBy(payment: PaymentHistoryRecord, { method, account }: Way): boolean {
  return payment.PaymentMethod === method && (!account || payment.BankAccount === account);
}

const BankAccount = record({ AccountId: text, Account: text });
export type BankAccount = Read<typeof BankAccount>;

/** Where money can be sent to; `AccountId` is the usual one. */
export const BankAccountListReply = record({ AccountId: text, BankAccountList: list(BankAccount) });
export type BankAccountListReply = Read<typeof BankAccountListReply>;

export function periodKey({ FeeStudentId, FeePeriodId }: StudentPeriodFee): string {
  return FeeStudentId || FeePeriodId || '';
}

export function sumOf<Row>(
  rows: readonly Row[],
  amountOf: (row: Row) => number | undefined,
): number {
  return rows.reduce((sum, row) => sum + (amountOf(row) ?? 0), 0);
}
