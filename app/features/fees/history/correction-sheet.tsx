/*
 * Opens a sheet in which the way a recorded payment came in can be changed. openCorrection makes
 * one Correction, starts loading its way and hands it to the sheet, which draws its fields from it
 * and submits through it. The result travels back through close: true after a successful submit,
 * no value on cancel.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';
import { formatAmount } from '#text/numbers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import { PaymentFields } from '../payment/payment-fields';
import { PaymentSheet } from '../payment/payment-sheet';
import type { PaymentHistoryRecord, StudentPeriodFee } from '../records';
import { childLine } from './child-line';
import { Correction } from './correction';

interface CorrectionSheetArgs {
  student: StudentSummary;
  period: StudentPeriodFee;
  payment: PaymentHistoryRecord;
}

/** Resolves with true when the history is to be read again. */
export function openCorrection(app: App, { student, ...args }: CorrectionSheetArgs) {
  const correction = new Correction(app, { ...args, studentId: student.studentId });
  // Not awaited, so the sheet opens while the way is still loading. The Correction is made outside
  // the component, so drawing the sheet again keeps what was chosen.
  void correction.way.load();
  return openSheet<boolean>(app.layers, { title: 'Chỉnh sửa lịch sử thu' }, (close) => (
    <CorrectionSheet correction={correction} child={childLine(student)} close={close} />
  ));
}

interface CorrectionSheetProps {
  correction: Correction;
  child: string;
  close: (isChanged?: boolean) => void;
}

const CorrectionSheet = observer(({ correction, child, close }: CorrectionSheetProps) => {
  const { period, payment } = correction.args;
  const submit = async () => {
    // Unless submit resolves with true, the sheet stays open with the choice still in it, ready
    // for another try.
    if (await correction.submit()) close(true);
  };
  return (
    <PaymentSheet
      subtitle={child}
      lines={[{ key: '', name: period.FeePeriodName, amount: period.TotalAmount }]}
      mayConfirm={correction.mayConfirm}
      onConfirm={submit}
      onCancel={() => close()}
    >
      <PaymentFields
        date={readServerTime(payment.PaymentDate)}
        amount={formatAmount(payment.PaymentAmount ?? 0)}
        way={correction.way}
      />
    </PaymentSheet>
  );
});
