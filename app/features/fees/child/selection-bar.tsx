/*
 * Draws the foot of a child's page from the controller's choice. With periods chosen it offers the
 * amount and the button that opens the collect sheet; with none chosen it shows the sum collected,
 * or nothing at all. The amount typed here lives in the controller, which hands it on to that
 * sheet.
 */
import { observer } from 'mobx-react-lite';
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import { AmountField } from '#ui/fields/amount-field.tsx';
import { AmountLine } from '#ui/rows/amount-line.tsx';
import type { ChildPeriods } from './child-periods';
import styles from './selection-bar.module.css';

/** Below the periods: what is paid now, or that nothing is open any more. */
export const SelectionBar = observer(({ controller }: { controller: ChildPeriods }) => {
  const { allCollected, amount, chosen } = controller;
  const [first, ...others] = chosen;
  if (!first) {
    // Undefined means that no period is loaded or that an open one was left out. The test is not
    // for falsiness, because a sum of 0 is still to be shown.
    if (allCollected === undefined) return null;
    return (
      <PageFoot>
        <AmountLine label={t('Đã thu đủ')} amount={allCollected} tone="present" />
      </PageFoot>
    );
  }
  // One chosen period shows its name and what remains of it. With two, `others` holds one, so the
  // count of 2 and the hint about paying in full appear instead.
  return (
    <PageFoot>
      {others.length === 0 ? (
        <p>
          {first.FeePeriodName}: <strong>{formatAmount(first.TotalRemainingAmount ?? 0)}</strong>
        </p>
      ) : (
        <>
          <p>
            {t('Đang chọn: ')}
            <strong>
              {chosen.length}
              {t(' kỳ thu')}
            </strong>
          </p>
          <p className={styles.hint}>{t('Khi thu nhiều kỳ chỉ được xác nhận thu đủ')}</p>
        </>
      )}
      <div className={styles.row}>
        <AmountField
          className={styles.amount}
          placeholder={t('Nhập số tiền')}
          enterKeyHint="done"
          value={amount.text}
          onChange={amount.type}
          disabled={!amount.isOpen}
          end={
            amount.isOpen && (
              <IconButton
                icon="ic_edit_square"
                label={t('Nhập số tiền')}
                onClick={() => controller.collect(true)}
              />
            )
          }
        />
        <Button size="large" onClick={() => controller.collect(false)}>
          {t('collect_money')}
        </Button>
      </div>
      {amount.difference && <p className={styles.hint}>{amount.difference}</p>}
    </PageFoot>
  );
});
