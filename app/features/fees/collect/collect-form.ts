import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { pickDay } from '#ui/dates/pick-day.tsx';
import { PaidAmount } from '../payment/paid-amount';
import { pay } from '../payment/pay';
import { PaymentWay } from '../payment/payment-way';
import { writeFees } from '../payment/write-fees';
import type { StudentPeriodFee } from '../records';
import type { ChildPeriodsQuery } from '../requests';

export interface CollectArgs {
  /** How the periods were read. */
  query: ChildPeriodsQuery;
  /** What is paid for: one period with any amount, or several in full. */
  periods: readonly StudentPeriodFee[];
  typed: PaidAmount['typed'];
}

/** Money that is taken from a family. */
export class CollectForm {
  readonly amount: PaidAmount;
  readonly way: PaymentWay;
  date = new Date();

  constructor(
    private readonly app: App,
    readonly args: CollectArgs,
  ) {
    const { periods, typed } = args;
    this.amount = new PaidAmount(() => periods, typed);
    this.way = new PaymentWay(app, periods);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get mayConfirm(): boolean {
    return (this.amount.value ?? 0) > 0 && this.way.isKnown;
  }

  async pickDate() {
    this.setDate((await pickDay(this.app.layers, { value: this.date })) ?? this.date);
  }

  setDate(date: Date) {
    this.date = date;
  }

  /** True when the periods are to be read again; else all that was entered stays for another try. */
  submit(): Promise<boolean> {
    const { app, amount, way, date, args } = this;
    const { query, periods } = args;
    app.analytics.log('Quản lý thu', 'Học sinh', 'Thu tiền');
    const payment = {
      ...{ studentId: query.studentId, periods, date },
      ...way.sent,
      ...(amount.isOpen && amount.value !== undefined && { amount: amount.value }),
    };
    return writeFees(app, () => pay(app, query, payment), 'Xác nhận Thu tiền thành công');
  }
}
