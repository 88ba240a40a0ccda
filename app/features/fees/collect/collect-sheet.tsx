/*
 * Opens the sheet in which money is taken, and resolves to true once a payment went through to the
 * point where the periods must be read again. The form is created first and outlives each redraw;
 * confirming leads through a second question to `form.submit`, and only its true closes the sheet.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { PaymentFields } from '../payment/payment-fields';
import { PaymentSheet } from '../payment/payment-sheet';
import { periodKey } from '../records';
import { type CollectArgs, CollectForm } from './collect-form';

interface OpenCollectArgs extends CollectArgs {
  student: StudentSummary;
  typing: boolean;
}

/** Takes money from a child's family; true when that is done. */
export function openCollect(app: App, { student, typing, ...args }: OpenCollectArgs) {
  const form = new CollectForm(app, args);
  // Not awaited, so the sheet opens at once. Until the way of paying is known, `mayConfirm` stays
  // false.
  void form.way.load();

  // By its type `close` takes nothing but true here; cancelling closes without a value.
  const submit = async (close: (isDone: true) => void) => {
    const name = formatNameWithDetail(student.fullName, student.nickName);
    const isSure = await confirm(app.layers, {
      title: 'Xác nhận thu tiền',
      message: (
        <>
          Cô có chắc chắn xác nhận thu tiền cho <strong>{name}</strong> không?
          {/* The dialog lies over the field that shows it. */}
          <p>
            <strong>{form.amount.text}đ</strong>
          </p>
        </>
      ),
    });
    // After a no, or a submit that gives false, the sheet stays open with all that was entered,
    // ready for another try.
    if (isSure && (await form.submit())) close(true);
  };

  return openSheet<boolean>(app.layers, { title: 'Xác nhận thu tiền' }, (close) => (
    <CollectSheet
      form={form}
      typing={typing}
      onConfirm={() => submit(close)}
      onCancel={() => close()}
    />
  ));
}

interface CollectSheetProps {
  form: CollectForm;
  typing: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/**
 * The rest, `answers`, is the two callbacks, passed on to the sheet unchanged.
 */
const CollectSheet = observer(({ form, typing, ...answers }: CollectSheetProps) => {
  const { amount, args, date, way } = form;
  return (
    <PaymentSheet
      lines={args.periods.map((period) => ({
        key: periodKey(period),
        name: period.FeePeriodName,
        amount: period.TotalRemainingAmount,
      }))}
      mayConfirm={form.mayConfirm}
      {...answers}
    >
      <PaymentFields
        date={date}
        onPickDate={form.pickDate}
        amount={amount.text}
        onAmount={amount.isOpen ? amount.type : undefined}
        typing={typing && amount.isOpen}
        way={way}
      >
        {amount.difference && <p>{amount.difference}</p>}
      </PaymentFields>
    </PaymentSheet>
  );
});
