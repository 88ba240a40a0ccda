/*
 * Shows the payments recorded for one period of one child, below the totals of that period.
 * openHistory makes a Loader that the sheet draws its rows from, and both the first read and later
 * ones go through load. The button on a payment opens the correction sheet, and when that resolves
 * with true the same loader reads again while this sheet stays open.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { formatDate, readServerTime } from '#text/dates.ts';
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { AmountLine } from '#ui/rows/amount-line.tsx';
import { historyTotals } from '../amounts/totals';
import { methodLabels, type PaymentHistoryRecord, type StudentPeriodFee } from '../records';
import { fetchPaymentHistory } from '../requests';
import { childLine } from './child-line';
import { openCorrection } from './correction-sheet';
import styles from './history-sheet.module.css';

interface HistoryArgs {
  student: StudentSummary;
  /**
   * The totals are worked out from this period as it was passed in, so a new read refreshes the
   * rows but not them. They still hold after a correction, which leaves amounts alone.
   */
  period: StudentPeriodFee;
}

/** What was collected of a period, payment by payment. */
export async function openHistory(app: App, { student, period }: HistoryArgs): Promise<void> {
  // The child is fixed here and the period comes with each load. The signal is passed on so that
  // the loader can abort the request.
  const payments = new Loader((feePeriodId: string | undefined, signal) =>
    fetchPaymentHistory(app.service, { feePeriodId, studentId: student.studentId }, signal),
  );
  const load = () => payments.load(period.FeePeriodId);
  const correct = async (payment: PaymentHistoryRecord) => {
    // A cancelled correction leaves the list as it is and costs no request.
    if (await openCorrection(app, { student, period, payment })) await load();
  };
  // Not awaited, so the sheet opens at once and LoadState follows the loading. The sheet itself is
  // awaited, so openHistory settles only after it has closed.
  void load();
  await openSheet(app.layers, { title: t('Lịch sử thu tiền'), ground: 'grey' }, (close) => (
    <div className={styles.sheet}>
      <header className={styles.head}>
        <p className={styles.child}>{childLine(student)}</p>
        <p>{period.FeePeriodName}</p>
      </header>
      <Card className={styles.totals}>
        {historyTotals(period).map((total) => (
          <AmountLine key={total.label} {...total} />
        ))}
      </Card>
      <LoadState of={payments}>
        {(rows) =>
          rows.map((payment, index) => (
            <Payment
              key={payment.PaymentId ?? index}
              payment={payment}
              onCorrect={() => correct(payment)}
            />
          ))
        }
      </LoadState>
      <Button look="text" block onClick={() => close()}>
        {t('Đóng')}
      </Button>
    </div>
  ));
}

interface PaymentProps {
  /**
   * Already bound to its payment by the sheet, so the card needs to know neither the child nor the
   * period.
   */
  payment: PaymentHistoryRecord;
  onCorrect: () => void;
}

const Payment = observer(({ payment, onCorrect }: PaymentProps) => {
  // A missing amount counts as 0, while a missing method or account simply leaves out its line.
  // The correction of a payment without an amount can be opened but not confirmed, since
  // mayConfirm asks for more than 0.
  const { PaymentDate, PaymentAmount = 0, PaymentMethod, BankAccount } = payment;
  return (
    <Card className={styles.payment}>
      <div>
        <p>{formatDate(readServerTime(PaymentDate))}</p>
        <p className={styles.amount}>{formatAmount(PaymentAmount)}</p>
        {!!PaymentMethod && (
          <span className={styles.method} data-method={PaymentMethod}>
            {methodLabels[PaymentMethod]}
          </span>
        )}
        {BankAccount && <p className={styles.account}>{BankAccount}</p>}
      </div>
      <IconButton icon="ic_edit_square" label="Chỉnh sửa lịch sử thu" onClick={onCorrect} />
    </Card>
  );
});
