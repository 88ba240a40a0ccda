/*
 * Turns the raw fields of a fee into labelled lines ready to be drawn. An item gives its notes; a
 * period gives two summaries, one for its card and one above its payments. The two summaries split
 * the statuses differently: the card sets open apart from all others, the history sets paid apart.
 */
import { formatDate, readServerTime } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { AmountLineProps } from '#ui/rows/amount-line.tsx';
import { type FeePeriodItem, PaymentStatus, type StudentPeriodFee } from '../records';

/** How an item's amount came about. */
export function notesOf(item: FeePeriodItem): { label: string; text: string }[] {
  const { NotePaymentAmount, NoteDiscountAmount, NoteAmountRefund } = item;
  // The first label depends on the second note: with a discount the amount is one step of the sum,
  // without one it is already what is due.
  const notes: [string, string | undefined][] = [
    [NoteDiscountAmount ? 'Thành tiền' : 'Phải thu', NotePaymentAmount],
    ['Ưu đãi', NoteDiscountAmount],
    ['Hoàn trả', NoteAmountRefund],
  ];
  // Notes that are missing or empty give no line.
  return notes.flatMap(([label, text]) => (text ? { label, text } : []));
}

/** What a period's card sums up. */
export function totalsOf(period: StudentPeriodFee): AmountLineProps[] {
  const { TotalAmount, TotalPaymentAmount, TotalRemainingAmount, BalanceAmount } = period;
  const day = formatDate(readServerTime(period.PaymentDate));
  // Without a day of payment there is no note either, rather than a label with nothing behind it.
  const note = day && `Ngày thu: ${day}`;
  const due = { label: t('Tổng phải thu'), amount: TotalAmount };
  if (period.PaymentStatus === PaymentStatus.open) {
    return [
      due,
      { label: t('Đã thu'), amount: TotalPaymentAmount, note },
      { label: t('still_have_collect'), amount: TotalRemainingAmount, tone: 'danger' },
    ];
  }
  // Reached by every status but open, so also by a period with nothing due, which shows as
  // collected in full with 0.
  return [
    due,
    { label: t('collected_enough'), amount: TotalPaymentAmount, note, tone: 'present' },
    ...(BalanceAmount ? [{ label: t('collected_redundant'), amount: BalanceAmount }] : []),
  ];
}

/** What stands over the payments of a period. */
export function historyTotals(period: StudentPeriodFee): AmountLineProps[] {
  const { TotalAmount, TotalPaymentAmount = 0, TotalRemainingAmount = 0 } = period;
  const { BalanceAmount = 0 } = period;
  const totals: AmountLineProps[] =
    period.PaymentStatus === PaymentStatus.paid
      ? [
          { label: t('Đã thu đủ'), amount: TotalPaymentAmount, tone: 'present' },
          { label: t('Thu thừa'), amount: BalanceAmount },
        ]
      : [
          { label: t('Tổng phải thu'), amount: TotalAmount },
          { label: t('Đã thu'), amount: TotalPaymentAmount },
          { label: t('Còn phải thu'), amount: TotalRemainingAmount, tone: 'danger' },
        ];
  // The first line stays even at 0, so that the summary is never empty; the others need an amount
  // above 0. Amounts of 9, 0 and 9 leave the total and the rest, and three zeros leave only the
  // total.
  return totals.filter(({ amount = 0 }, index) => index === 0 || amount > 0);
}
