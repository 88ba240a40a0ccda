import { observer } from 'mobx-react-lite';
import { formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { isRecording } from '../actions';
import styles from '../card/card.module.css';
import { DoseButtons, UnsavedLine } from '../card/dose-buttons';
import { outcomes } from '../outcomes';
import { doseNumber, EMedicineUsedStatus, type MedicineDose } from '../records';
import type { RequestDetail } from './request-detail';

interface DoseCardProps {
  detail: RequestDetail;
  dose: MedicineDose;
  /** Which of several doses of the same day. */
  number: number | undefined;
}

/** One dose with what became of it, or the ways to record that. */
export const DoseCard = observer(({ detail, dose, number }: DoseCardProps) => {
  const { app } = detail;
  const { label, tone } = outcomes[dose.status];
  return (
    <Card className={styles.dose}>
      <div className={styles.head}>
        <p className={styles.day}>
          <Icon name="ic_calendar_medicine" />
          <span>
            {isSameDate(dose.day, new Date()) ? (
              <>
                <strong>{t('Hôm nay')}</strong> ({formatDate(dose.day)})
              </>
            ) : (
              formatDate(dose.day)
            )}
            {number && `, lần\u00a0${number}`}
          </span>
        </p>
        <Tag tone={tone}>{t(label)}</Tag>
        {dose.status !== EMedicineUsedStatus.waitingForUse && (
          <IconButton
            icon="ic_medicine_edit"
            label="Sửa kết quả dùng thuốc"
            disabled={isRecording(app, dose)}
            onClick={() => detail.changeResult(dose)}
          />
        )}
      </div>
      <UnsavedLine app={app} dose={dose} />
      {dose.status === EMedicineUsedStatus.waitingForUse && (
        <DoseButtons app={app} dose={dose} onGive={(status) => detail.record(dose, status)} />
      )}
    </Card>
  );
});

interface DoseCardsProps {
  detail: RequestDetail;
  doses: readonly MedicineDose[];
}

/** The doses of one day, each in its place whatever becomes of the others. */
export function DoseCards({ detail, doses }: DoseCardsProps) {
  return doses
    .map((dose) => ({ dose, number: doseNumber(dose, doses) }))
    .toSorted((a, b) => (a.number ?? 0) - (b.number ?? 0))
    .map((one) => <DoseCard key={one.dose.id} detail={detail} {...one} />);
}
