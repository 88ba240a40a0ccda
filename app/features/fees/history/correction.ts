/*
 * Changes the method and account of one recorded payment. The constructor fills a PaymentWay with
 * those on record; submit reads the history again, compares the record with what was seen and with
 * what is to be sent, and writes only after that.
 */
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { PaymentWay } from '../payment/payment-way';
import { writeFees } from '../payment/write-fees';
import { cameBy, type PaymentHistoryRecord, type StudentPeriodFee } from '../records';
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
    // Without an identifier the record can't be found again in latest, and a missing amount counts
    // as 0, which can't be confirmed.
    const { PaymentId, PaymentAmount = 0 } = this.args.payment;
    return !!PaymentId && PaymentAmount > 0 && this.way.isKnown;
  }

  /** True when the history is to be read again. */
  submit(): Promise<boolean> {
    const { app, way, args } = this;
    const { studentId, period, payment } = args;
    const { sent } = way;
    const latest = async () => {
      const query = { studentId, feePeriodId: period.FeePeriodId };
      const payments = await fetchPaymentHistory(app.service, query);
      return payments.find(({ PaymentId }) => PaymentId === payment.PaymentId);
    };
    // Given to surely as the check whether the correction stands in the history. A record that is
    // no longer listed is compared as an empty one.
    const isCorrected = async () => cameBy((await latest()) ?? {}, sent);
    const work = async () => {
      const now = await latest();
      // The history already says what is to be sent, perhaps from an earlier try, so nothing is
      // written.
      if (now && cameBy(now, sent)) return;
      // If the sheet showed way A, a colleague has since made it B and C is to be sent, the record
      // matches neither A nor C: Overtaken is thrown and B is not overwritten.
      const isAsSeen =
        now?.PaymentMethod === payment.PaymentMethod && now?.BankAccount === payment.BankAccount;
      if (!isAsSeen) throw new Overtaken();
      await surely(() => putPaymentHistory(app.service, payment, sent), isCorrected);
    };
    return writeFees(app, work, 'Cập nhật lịch sử thu thành công');
  }
}
