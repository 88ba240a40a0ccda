import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { isRecording } from '../actions';
import { outcomes, type RecordedStatus } from '../outcomes';
import { EMedicineUsedStatus, type MedicineDose, mayBe } from '../records';
import { medicineResults } from '../results';
import styles from './card.module.css';

interface DoseProps {
  app: App;
  dose: MedicineDose;
}

/** Says that a result of this dose didn't reach the service. */
export const UnsavedLine = observer(({ app, dose }: DoseProps) => {
  const wanted = medicineResults(app).unsaved(dose);
  if (!wanted || isRecording(app, dose)) return null;
  return (
    <p className={styles.unsaved} role="alert">
      Chưa lưu được: {t(outcomes[wanted].option.label)}
    </p>
  );
});

/** The two things that can become of a dose. */
export const DoseButtons = observer(
  ({ app, dose, onGive }: DoseProps & { onGive: (status: RecordedStatus) => void }) => {
    const { notUse, used } = EMedicineUsedStatus;
    // A sign of work in them would need a second line, and push the next child from under a thumb.
    const busy = isRecording(app, dose);
    return (
      <div className={styles.buttons}>
        <Button look="grey" disabled={busy} onClick={() => onGive(notUse)}>
          {t('Không dùng')}
        </Button>
        <Button disabled={busy || !mayBe(dose, used)} onClick={() => onGive(used)}>
          {t('Đã dùng')}
        </Button>
      </div>
    );
  },
);
