/*
 * Shows the doses of one day as cards, on the detail page and in the sheet of days. A waiting dose
 * offers the buttons that record a result at once; a recorded one offers an edit button, which
 * asks for the new result first. Both ways end in detail.record, which reads the request again, so
 * the cards hold no state and change through their props. A result that wasn't saved is named in
 * either case.
 */
import { observer } from 'mobx-react-lite';
import { isToday } from '#shell/today.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { isRecording } from '../actions';
import styles from '../card/card.module.css';
import { DoseButtons, UnsavedLine } from '../card/dose-buttons';
import { outcomes } from '../outcomes';
import {
  doseNumber,
  EMedicineUsedStatus,
  inPlace,
  type MedicineDose,
  type MedicineRequest,
} from '../records';
import type { RequestDetail } from './request-detail';

interface DoseCardProps {
  detail: RequestDetail;
  request: MedicineRequest;
  dose: MedicineDose;
}

/** One dose with what became of it, or the ways to record that. */
const DoseCard = observer(({ detail, request, dose }: DoseCardProps) => {
  const { app } = detail;
  // Added after the date with a comma, and left out when there is none.
  const number = doseNumber(request, dose);
  const { label, tone } = outcomes[dose.status];
  return (
    <Card className={styles.dose}>
      <div className={styles.head}>
        <p className={styles.day}>
          <Icon name="ic_calendar_medicine" />
          <span>
            {isToday(dose.day) ? (
              <>
                <strong>{t('Hôm nay')}</strong> ({formatDate(dose.day)})
              </>
            ) : (
              formatDate(dose.day)
            )}
            {number && `, ${number}`}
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

interface DoseCardsProps extends Omit<DoseCardProps, 'dose'> {
  /** Those of one day. */
  doses: readonly MedicineDose[];
}

/**
 * An empty list gives no cards, which is the normal case for a request of several days without a
 * dose today. Request and detail are passed on unchanged to each card.
 */
export function DoseCards({ doses, ...card }: DoseCardsProps) {
  return inPlace(doses).map((dose) => <DoseCard key={dose.id} {...card} dose={dose} />);
}
