/*
 * Lets the user type height and weight of one child and saves them together. The text lives in
 * `ChildValues`, not in the form, so it outlasts the form until the values are saved or forgotten.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { NumberField } from '#ui/fields/number-field.tsx';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import type { ChildValues } from '../child-values';
import { OthersValue } from '../others-value';
import type { Measure } from '../records';
import { units } from '../units';
import styles from './value-form.module.css';

interface ValueFormProps {
  app: App;
  values: ChildValues;
  confirm: string;
  onSaved: () => void;
  /** Other ways to go on. */
  children?: ReactNode;
}

/** Both values of one child, saved together. */
export const ValueForm = observer(({ app, values, confirm, onSaved, children }: ValueFormProps) => {
  const submit = async () => {
    const { fullName, nickName, height, weight } = values.child;
    // Refuses only when nothing is stored and nothing is typed. With a stored height of 98, both
    // fields may be emptied and saved.
    if (![height, weight, values.text('height'), values.text('weight')].some(Boolean)) {
      return app.toasts.show('warning', t('measurement_empty_input'));
    }
    // After a failed save the form stays as it is, without a success message or `onSaved`, ready
    // for another try.
    if (!(await values.save({ cover: true }))) return;
    const name = [fullName, nickName].filter(Boolean).join(' ');
    app.toasts.show('success', t('measurement_save_success', { name }));
    onSaved();
  };

  // The visible label is hidden from screen readers because the field carries the same text
  // itself.
  const field = (measure: Measure) => (
    <div>
      <p className={styles.label} aria-hidden>
        {t(measure)}
      </p>
      <NumberField
        label={t(measure)}
        unit={units[measure]}
        value={values.text(measure)}
        onChange={(text) => values.type(measure, text)}
        autoFocus={measure === 'height'}
      />
      <OthersValue values={values} measure={measure} />
    </div>
  );

  return (
    <SheetForm
      answers={
        <>
          <Button block onClick={submit}>
            {confirm}
          </Button>
          {children}
        </>
      }
    >
      {field('height')}
      {field('weight')}
    </SheetForm>
  );
});
