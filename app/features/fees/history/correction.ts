import { compareStructural } from 'mobx';
import type { App } from '#app.ts';
import { PaymentWay } from '../payment/payment-way';
import { writeSurely } from '../payment/sure-write';
import type { PaymentHistoryRecord, StudentPeriodFee } from '../records';
import { fetchPaymentHistory, putPaymentHistory } from '../requests';

interface CorrectionArgs {
  studentId: string;
  period: StudentPeriodFee;
  payment: PaymentHistoryRecord;
}

/** Corrects how a recorded payment came in; its day and amount stay. */
export class Correction {
  readonly way: PaymentWay;

  constructor(
    private readonly app: App,
    readonly args: CorrectionArgs,
  ) {
    const { PaymentMethod: method, AccountId: accountId } = args.payment;
    this.way = new PaymentWay(app, [args.period], { method, accountId });
  }

  get mayConfirm(): boolean {
    const { PaymentId, PaymentAmount = 0 } = this.args.payment;
    return !!PaymentId && PaymentAmount > 0 && this.way.isKnown;
  }

  /** True when the history is to be read again. */
  submit(): Promise<boolean> {
    const { app, way, args } = this;
    const { studentId, period, payment } = args;
    const query = { studentId, feePeriodId: period.FeePeriodId };
    const wayOf = ({ PaymentMethod, BankAccount }: PaymentHistoryRecord) => [
      PaymentMethod,
      BankAccount,
    ];
    const { sent } = way;
    const wanted = [[sent.method, sent.account]];
    return writeSurely(app, {
      about: [payment.PaymentId],
      content: wanted.flat(),
      read: async () => {
        const payments = await fetchPaymentHistory(app.service, query);
        return payments.filter(({ PaymentId }) => PaymentId === payment.PaymentId).map(wayOf);
      },
      seen: [wayOf(payment)],
      isDone: (now) => compareStructural(now, wanted),
      write: () => putPaymentHistory(app.service, payment, sent),
      success: 'Cập nhật lịch sử thu thành công',
    });
  }
}
