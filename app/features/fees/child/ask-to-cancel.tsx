/*
 * Puts the question in a sheet that names the period and the child, and resolves with the answer.
 * `ChildPeriods.cancel` waits for it and sends nothing unless it is true.
 */
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { StudentPeriodFee } from '../records';
import styles from './ask-to-cancel.module.css';

/** Whether all that was collected of a period is to be taken back. */
export async function askToCancel(
  layers: Layers,
  { FeePeriodName }: StudentPeriodFee,
  { fullName, nickName }: StudentSummary,
): Promise<boolean> {
  // A child with a nickname reads as "full name (nickname)"; without one the brackets are left
  // out.
  const name = nickName ? `${fullName} (${nickName})` : fullName;
  const answer = await openSheet<boolean>(
    layers,
    { title: t('Xác nhận hủy thu tiền') },
    (close) => (
      <div className={styles.question}>
        <p>
          Cô có chắc muốn hủy thu tiền <strong>{FeePeriodName}</strong> của bé{' '}
          <strong>{name}</strong> không?
        </p>
        <Button size="large" block className={styles.cancel} data-final onClick={() => close(true)}>
          Hủy thu tiền
        </Button>
        <Button look="grey" size="large" block onClick={() => close(false)}>
          {t('close')}
        </Button>
      </div>
    ),
  );
  // A sheet can also close without a value, so anything but an explicit true counts as a no.
  return answer === true;
}
