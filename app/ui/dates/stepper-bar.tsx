import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import styles from './stepper-bar.module.css';

interface StepperBarProps {
  title: string;
  /** Without it there is nothing before: the arrow is gone, its place stays. */
  onPrevious?: (() => void) | undefined;
  onNext?: (() => void) | undefined;
  /** Opens a choice of the period. */
  onTitle?: () => void;
  /** A grey band along the bottom. */
  band?: boolean;
}

/** A day, a week, a month or anything else in a row, between the arrows to its neighbours. */
export function StepperBar({ title, onPrevious, onNext, onTitle, band }: StepperBarProps) {
  return (
    <div className={styles.bar} data-band={band || undefined}>
      <IconButton
        icon="ic_button_back"
        label={t('Trước')}
        className={styles.arrow}
        disabled={!onPrevious}
        onClick={onPrevious}
      />
      {onTitle ? (
        <button type="button" className={styles.title} onClick={onTitle}>
          <span>{title}</span>
        </button>
      ) : (
        <p className={styles.title} aria-live="polite">
          <span>{title}</span>
        </p>
      )}
      <IconButton
        icon="ic_button_next"
        label={t('Sau')}
        className={styles.arrow}
        disabled={!onNext}
        onClick={onNext}
      />
    </div>
  );
}
