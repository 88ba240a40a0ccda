/*
 * Draws the inputs of one payment: day, amount, method and, for a transfer, the receiving account.
 * It keeps no figures itself: day and amount come from the parent along with their callbacks,
 * while method and account are read from the shared `PaymentWay`, whose changes redraw the fields
 * through `observer`. The accounts are not fetched from here, except for another try after a
 * failure, so whoever makes the `PaymentWay` has to call its `load`.
 */
import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { AmountField } from '#ui/fields/amount-field.tsx';
import { PickField } from '#ui/fields/pick-field.tsx';
import { methodLabels } from '../records';
import styles from './payment-fields.module.css';
import type { PaymentWay } from './payment-way';

interface PaymentFieldsProps {
  date: Date | undefined;
  /** Without it the day stays as it is. */
  onPickDate?: () => void;
  amount: string;
  /** Without it the amount stays as it is. */
  onAmount?: ((text: string) => void) | undefined;
  /** Opens with the whole amount selected, to be typed over. */
  typing?: boolean;
  /** Stands below the amount. */
  children?: ReactNode;
  way: PaymentWay;
}

/** How much came in, when and how. */
export const PaymentFields = observer(
  ({ date, onPickDate, amount, onAmount, typing, children, way }: PaymentFieldsProps) => {
    // Keeps the `typing` of the first render, as a ref ignores its argument afterwards. Clearing
    // it causes no redraw.
    const isToBeTypedOver = useRef(typing);
    return (
      <div className={styles.fields}>
        <PickField
          label={t('Ngày thu')}
          value={formatDate(date)}
          icon="ic_calendar_solid"
          onPick={onPickDate}
        />
        <AmountField
          label={t('Số tiền')}
          className={styles.amount}
          enterKeyHint="done"
          value={amount}
          onChange={onAmount ?? (() => {})}
          disabled={!onAmount}
          autoFocus={typing}
          onFocus={({ currentTarget }) => {
            // Just the first focus selects the whole amount. Were the mark not cleared, coming
            // back to a half-typed amount would select it again and the next key would wipe it
            // out.
            if (isToBeTypedOver.current) currentTarget.select();
            isToBeTypedOver.current = false;
          }}
        />
        {children}
        <PickField
          label={t('Hình thức thu')}
          value={methodLabels[way.method]}
          icon="ic_arrow_down_circle"
          onPick={way.chooseMethod}
        />
        {way.isTransfer && (
          <PickField
            label={t('Tài khoản nhận tiền')}
            value={way.account?.Account ?? ''}
            icon="ic_arrow_down_circle"
            onPick={way.chooseAccount}
          />
        )}
        {way.accounts.failed && <LoadFailureLine onRetry={way.load} />}
        {way.hasNoAccount && (
          <p className={styles.note} role="alert">
            Trường chưa có tài khoản nhận tiền nên chưa thể xác nhận thu tiền
          </p>
        )}
      </div>
    );
  },
);
