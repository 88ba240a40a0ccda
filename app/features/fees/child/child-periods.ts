import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { openCollect } from '../collect/collect-sheet';
import { openHistory } from '../history/history-sheet';
import { endNames, isFor } from '../payment/open-payments';
import { PaidAmount } from '../payment/paid-amount';
import { writeFees } from '../payment/write-fees';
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
    const { studentId } = args.student;
    app.analytics.log('Quản lý thu', 'Kỳ thu', 'Hủy thu tiền');
    if (!(await askToCancel(app.layers, period, args.student))) return;
    const work = async () => {
      const collected = await this.#collected(period);
      if (collected !== 0 && collected !== period.TotalPaymentAmount) throw new Overtaken();
      // What is paid for it from now on is another payment.
      endNames(app.storage, isFor({ studentId, periods: [period] }));
      if (collected === 0) return;
      const write = () => cancelPayment(app.service, studentId, period);
      await surely(write, async () => (await this.#collected(period)) === 0);
    };
    await this.#during(() => writeFees(app, work, 'Hủy thu tiền thành công!'));
  }

  /** What the service holds now; nothing where it no longer lists the period. */
  async #collected(period: StudentPeriodFee): Promise<number | undefined> {
    const periods = await this.periods.latest();
    const found = periods.find((one) => periodKey(one) === periodKey(period));
    return found && (found.TotalPaymentAmount ?? 0);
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
    // What was just paid must not read as still owed.
    await this.app.waitFor(this.refresh());
  }

  private startAnew() {
    this.leftOut = [];
    this.amount.typed = undefined;
  }
}

function isOpen(period: StudentPeriodFee): boolean {
  return period.PaymentStatus === PaymentStatus.open;
}
