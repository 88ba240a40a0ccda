import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { openCollect } from '../collect/collect-sheet';
import { openHistory } from '../history/history-sheet';
import { PaidAmount } from '../payment/paid-amount';
import { asSeen, isWritingFees, writeSurely } from '../payment/sure-write';
import { PaymentStatus, periodKey, type StudentPeriodFee, sumOf } from '../records';
import {
  type ChildPeriodsQuery,
  cancelPayment,
  fetchStudentPeriodFees,
  type Month,
} from '../requests';
import { askToCancel } from './ask-to-cancel';

export interface ChildPeriodsArgs extends Partial<Month> {
  student: StudentSummary;
}

/** What a child's family owes, period by period, and the choice of what it pays now. */
export class ChildPeriods {
  readonly periods: Loader<ChildPeriodsQuery, StudentPeriodFee[]>;
  readonly amount = new PaidAmount(() => this.chosen);
  /** Everything that is open is paid, but for these. */
  private leftOut: readonly string[] = [];

  constructor(
    readonly app: App,
    readonly args: ChildPeriodsArgs,
  ) {
    this.periods = new Loader((query, signal) =>
      fetchStudentPeriodFees(app.service, query, signal),
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.app.analytics.log('Quản lý thu', 'Học sinh', 'Xem danh sách');
    return this.refresh();
  }

  refresh() {
    return this.periods.load(this.#query);
  }

  mayClose() {
    return !isWritingFees(this.app);
  }

  get chosen(): StudentPeriodFee[] {
    return (this.periods.value ?? []).filter(this.isChosen);
  }

  isChosen(period: StudentPeriodFee): boolean {
    return isOpen(period) && !this.leftOut.includes(periodKey(period));
  }

  choose(period: StudentPeriodFee) {
    const key = periodKey(period);
    const others = this.leftOut.filter((one) => one !== key);
    this.leftOut = this.isChosen(period) ? [...others, key] : others;
  }

  /** What was collected, once nothing is open any more. */
  get allCollected(): number | undefined {
    const { value = [] } = this.periods;
    if (value.length === 0 || value.some(isOpen)) return undefined;
    const paid = value.filter(({ PaymentStatus: status }) => status === PaymentStatus.paid);
    return sumOf(paid, ({ TotalPaymentAmount }) => TotalPaymentAmount);
  }

  /** With `typing` the amount is at once ready to be typed over. */
  collect(typing: boolean): Promise<void> {
    const { app, chosen, args, amount } = this;
    const { student } = args;
    const form = { query: this.#query, periods: chosen, typed: amount.typed };
    return this.#during(() => openCollect(app, { ...form, student, typing }));
  }

  showHistory(period: StudentPeriodFee): Promise<void> {
    return this.#during(() => openHistory(this.app, { period, student: this.args.student }));
  }

  async cancel(period: StudentPeriodFee): Promise<void> {
    const { app, args } = this;
    app.analytics.log('Quản lý thu', 'Kỳ thu', 'Hủy thu tiền');
    if (!(await askToCancel(app.layers, period, args.student))) return;
    await this.#during(() =>
      writeSurely(app, {
        ...asSeen(app, this.#query, [period], () => 0),
        write: () => cancelPayment(app.service, args.student.studentId, period),
        success: 'Hủy thu tiền thành công!',
      }),
    );
  }

  get #query(): ChildPeriodsQuery {
    const { student, month, year } = this.args;
    return { studentId: student.studentId, month, year };
  }

  /** Reads the periods again if anything was sent meanwhile, whatever came of it. */
  async #during(work: () => Promise<unknown>) {
    const { changes } = this.app;
    const before = changes.mark;
    const isDone = await work();
    if (!changes.since(before).includes('fees')) return;
    if (isDone) this.startAnew();
    await this.refresh();
  }

  private startAnew() {
    this.leftOut = [];
    this.amount.typed = undefined;
  }
}

function isOpen(period: StudentPeriodFee): boolean {
  return period.PaymentStatus === PaymentStatus.open;
}
