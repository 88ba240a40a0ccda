/*
 * Draws a child's card with a field each for height and weight, a colleague's differing values, a
 * retry after a failed save, and warnings where the child has shrunk. What is typed and saved
 * lives in `ChildValues`. Focus, typing and blur pass through its `enter`, `type` and `leave`, and
 * `leave` starts the save unless the other field still has a colleague's value to settle.
 */
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { formatDecimalComma } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { NumberField } from '#ui/fields/number-field.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import type { ChildValues } from '../child-values';
import { OthersValue } from '../others-value';
import { type Measure, measurementStatusLabels } from '../records';
import { units } from '../units';
import styles from './child-card.module.css';

interface ChildCardProps {
  values: ChildValues;
  onOpen: () => void;
}

/** A child with both fields. Each value is saved when its field is left. */
export const ChildCard = observer(({ values, onOpen }: ChildCardProps) => {
  // Both functions are bound to `values`, so they work on their own. `leave` also stays the same
  // between drawings, so the cleanup below runs only when the card goes away or gets other values.
  const { child, failed, leave, save } = values;
  // These are the sizes as last read or saved, not as typed. The button to the growth status needs
  // both of them and a status.
  const { fullName, nickName, avatarUrl, height, weight, status } = child;

  // A field that goes with its page or its row is left without a word.
  useEffect(() => leave, [leave]);

  return (
    <Card className={styles.card}>
      <ChildHeader fullName={fullName} nickname={nickName} photo={avatarUrl} />
      <div className={styles.fields}>
        <ValueField values={values} measure="height" />
        <ValueField values={values} measure="weight" />
      </div>
      <OthersValue values={values} measure="height" />
      <OthersValue values={values} measure="weight" />
      {failed.length > 0 && <LoadFailureLine onRetry={() => save()} byHand />}
      <Decrease values={values} measure="height" />
      <Decrease values={values} measure="weight" />
      {height && weight && status && (
        <button type="button" className={styles.status} onClick={onOpen}>
          <Icon name="ic_chart" />
          <span>
            {t('grow_status')}: <strong>{t(measurementStatusLabels[status])}</strong>
          </span>
          <Icon name="ChevronRight" />
        </button>
      )}
    </Card>
  );
});

interface ValueProps {
  values: ChildValues;
  measure: Measure;
}

/**
 * Between focus and blur the typed text is only kept as text, so an unfinished "12," is not yet
 * taken as a value. The field counts as invalid when its value was not taken by the service, but
 * not while it is being edited or a save runs.
 */
const ValueField = observer(({ values, measure }: ValueProps) => (
  <NumberField
    label={t(measure)}
    unit={units[measure]}
    value={values.text(measure)}
    onChange={(text) => values.type(measure, text)}
    onFocus={() => values.enter(measure)}
    onBlur={values.leave}
    aria-label={`${t(measure)} ${values.child.fullName ?? ''}`}
    warning={values.decrease(measure) > 0}
    aria-invalid={values.failed.includes(measure) || undefined}
  />
));

/** The child measures less than in the period before: it may be a slip of the finger. */
const Decrease = observer(({ values, measure }: ValueProps) => {
  // Compares the saved value, not the typed one, with the period before: 98.5 then and 97 now give
  // 1.5. Growth, or a value missing in either period, gives 0 and no warning.
  const less = values.decrease(measure);
  if (less <= 0) return null;
  const unit = units[measure];
  return (
    <p className={styles.decrease}>
      <Icon name="ic_measurement_warning" size={20} />
      <span>
        {t(measure)} giảm{' '}
        <strong>
          {formatDecimalComma(less)} {unit}
        </strong>{' '}
        so với đợt trước ({formatDecimalComma(values.child.old[measure])} {unit}).
      </span>
    </p>
  );
});
