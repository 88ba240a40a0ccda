/*
 * Shows the child's growth status and BMI from a comparison, leaving out the line of whatever is
 * missing.
 */
import { formatDecimalComma } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { type MeasurementComparison, measurementStatusLabels } from '../records';
import styles from './growth-state.module.css';

interface GrowthStateProps {
  result: MeasurementComparison;
  hasBmi: boolean;
}

/** How the child develops, in a word. */
export function GrowthState({ result, hasBmi }: GrowthStateProps) {
  const { MeasurementStatus: status, BMI } = result;
  // BMI needs both an age for which it counts and a value. `!!BMI` turns a 0 into false, as React
  // would print the 0 itself.
  return (
    <div className={styles.state}>
      <Icon name="ic_measurement_status" size={32} />
      <div>
        {status && (
          <p>
            {t('grow_status')}: <strong>{t(measurementStatusLabels[status])}</strong>
          </p>
        )}
        {hasBmi && !!BMI && (
          <p>
            {t('Chỉ số BMI: ')}
            <strong className={styles.bmi}>{formatDecimalComma(BMI)}</strong>
          </p>
        )}
      </div>
    </div>
  );
}
