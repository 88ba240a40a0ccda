/*
 * Draws the card with the state of a month's collection: how many children and periods, the total,
 * a progress bar, and what is paid and remains. The status decides which of the lower lines
 * appear. The amounts are shown as they come in the summary; none is worked out here.
 */
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { AmountLine } from '#ui/rows/amount-line.tsx';
import { type MonthFeeSummary, MonthStatus } from '../records';
import styles from './month-summary.module.css';

/** How far the collection of a month has come. */
export function MonthSummary({ summary }: { summary: MonthFeeSummary }) {
  // Missing counts become 0, so the bar and the texts have numbers even for an empty summary. The
  // bar counts children, not money: 12 of 30 paid is 12 of 30, whatever the amounts.
  const { CountStudent = 0, CountStudentPayment = 0, CountStudentRemaining = 0 } = summary;
  // The amounts get no default, so an unknown sum is not mistaken for 0.
  const { CountPeriod = 0, TotalAmount, TotalPaymentAmount, TotalRemainingAmount } = summary;
  // An open month shows the two counts and the two amounts, a paid one a single line with the
  // total. With another status, or none, the amounts stand without the counts.
  return (
    <Card className={styles.summary}>
      <p className={styles.ends}>
        <span className={styles.count}>
          <Icon name="ic_number_user_black" size={16} />
          {CountStudent} học sinh
        </span>
        <span className={styles.count}>
          <Icon name="ic_autumn_period_black" size={16} />
          {CountPeriod} kì thu
        </span>
      </p>
      <AmountLine label={t('total_receivables')} amount={TotalAmount} />
      <ProgressBar done={CountStudentPayment} total={CountStudent} tone="present" />
      {summary.Status === MonthStatus.open && (
        <p className={`${styles.ends} ${styles.faint}`}>
          <span>Đã thu đủ ({CountStudentPayment})</span>
          <span>
            {t('Còn phải thu')} ({CountStudentRemaining})
          </span>
        </p>
      )}
      {summary.Status === MonthStatus.paid ? (
        <AmountLine label={t('enough_collected')} amount={TotalAmount} tone="present" />
      ) : (
        <p className={styles.ends}>
          <b data-tone="present">{text(TotalPaymentAmount)}</b>
          <b data-tone="danger">{text(TotalRemainingAmount)}</b>
        </p>
      )}
    </Card>
  );
}

/**
 * Compares with undefined because 0 is a real amount and has to be shown.
 */
function text(amount: number | undefined): string {
  return amount === undefined ? '' : formatAmount(amount);
}
