/*
 * Draws one child as a row that opens on a tap, with a tag while the payment waits for
 * confirmation and one amount at its end. The same isCollected test picks both the amount and its
 * tone, so the two agree.
 */
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import styles from './fee-student-row.module.css';
import { EConfirmPaymentStatus, isCollected, type StudentFeeSummary } from './records';

interface FeeStudentRowProps {
  student: StudentFeeSummary;
  onOpen: (student: StudentFeeSummary) => void;
}

/** A child, and what the family still owes or has paid. */
export function FeeStudentRow({ student, onOpen }: FeeStudentRowProps) {
  // A child who is not collected, with 500.000 in total and 200.000 remaining, shows 200.000; once
  // collected, the total of 500.000. Either can be undefined, which leaves the place blank rather
  // than showing a zero.
  const amount = isCollected(student) ? student.totalAmount : student.totalRemainingAmount;
  return (
    <ChildRow
      fullName={student.fullName}
      nickname={student.nickName}
      className={student.className}
      photo={student.avatarUrl}
      onClick={() => onOpen(student)}
    >
      <span className={styles.end}>
        {student.confirmStatus === EConfirmPaymentStatus.waiting && (
          <Tag tone="waiting">{t('Chờ xác nhận')}</Tag>
        )}
        <b data-tone={isCollected(student) ? 'present' : 'danger'}>
          {amount === undefined ? '' : formatAmount(amount)}
        </b>
      </span>
    </ChildRow>
  );
}
