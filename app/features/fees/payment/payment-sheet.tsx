/*
 * Lays out a sheet with the payer and what is paid for at the top, the caller's fields below and
 * the two answers, confirm and cancel. It holds no state: the caller decides when confirming is
 * allowed and does the work in the callbacks.
 */
import type { ReactNode } from 'react';
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import styles from './payment-sheet.module.css';

interface PaymentSheetProps {
  /** Whose payment it is. */
  subtitle?: string;
  /** What is paid for. */
  lines: readonly { key: string; name: string | undefined; amount: number | undefined }[];
  children: ReactNode;
  /**
   * While false the confirm button is disabled; cancelling stays possible.
   */
  mayConfirm: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/** The frame of the sheets in which a payment is entered or corrected. */
export function PaymentSheet({
  subtitle,
  lines,
  children,
  mayConfirm,
  onConfirm,
  onCancel,
}: PaymentSheetProps) {
  // A line lacking its name or amount is still drawn, with an empty name and the amount 0.
  return (
    <SheetForm
      answers={
        <>
          <Button size="large" block disabled={!mayConfirm} onClick={onConfirm}>
            {t('Xác nhận')}
          </Button>
          <Button look="grey" size="large" block onClick={onCancel}>
            {t('Hủy')}
          </Button>
        </>
      }
    >
      <header className={styles.head}>
        {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
        {lines.map(({ key, name = '', amount = 0 }) => (
          <p key={key}>
            {name}: <strong>{formatAmount(amount)}</strong>
          </p>
        ))}
      </header>
      {children}
    </SheetForm>
  );
}
