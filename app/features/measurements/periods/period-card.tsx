/*
 * Draws one period as a card with its name, whether its results were sent, and how many children
 * are measured. It keeps no state: a tap on the card and one on the menu button go to the two
 * callbacks.
 */
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { MeasurementPeriod } from '../records';
import styles from './period-card.module.css';

interface PeriodCardProps {
  period: MeasurementPeriod;
  onOpen: () => void;
  onMore: () => void;
}

export function PeriodCard({ period, onOpen, onMore }: PeriodCardProps) {
  const { MeasurementPeriodName = '', NumStudent = 0, NumStudentMeasure = 0 } = period;
  // A period without this field counts as not sent.
  const isSent = period.IsNotified === 1;
  // `data-sent` is left out altogether when not sent, so styles can go by its presence. The two
  // buttons are siblings because HTML allows no button within another.
  return (
    <article className={styles.card} data-sent={isSent || undefined}>
      <button type="button" className={styles.open} onClick={onOpen}>
        <Icon name="ic_weight_measurement" size={32} />
        <span className={styles.texts}>
          <strong>{MeasurementPeriodName}</strong>
          <span className={styles.state}>
            {t(
              isSent ? 'measurement_period_result_has_sent' : 'measurement_period_result_not_send',
            )}
          </span>
        </span>
        <span className={styles.progress}>
          <ProgressBar done={NumStudentMeasure} total={NumStudent} />
          {NumStudentMeasure}/{NumStudent}
        </span>
      </button>
      <IconButton
        icon="EllipsisVertical"
        label={`${t('other')}: ${MeasurementPeriodName}`}
        className={styles.more}
        onClick={onMore}
      />
    </article>
  );
}
