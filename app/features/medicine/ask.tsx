import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import styles from './ask.module.css';
import { outcomeOf, outcomes, type RecordedStatus, told } from './outcomes';
import { EMedicineUsedStatus, inPlace, type MedicineDose, type MedicineRequest } from './records';

/**
 * Asks before a result goes out to the parents, with what tells this request from the next, and with
 * what was recorded of it that day, also while the question shows.
 */
export function askToRecord(
  app: App,
  request: () => MedicineRequest,
  status: RecordedStatus,
): Promise<boolean> {
  const { child, content } = request();
  const { question, picture } = told[status];
  return confirm(app.layers, {
    title: question,
    picture: <Illustration name={picture} />,
    message: (
      <>
        Thông tin sẽ được gửi tới Phụ huynh.
        <br />
        {question}?
        <span className={styles.child}>{formatNameWithDetail(child.fullName, child.nickName)}</span>
        <span className={styles.content}>{content}</span>
        <Recorded of={request} />
      </>
    ),
    yes: t('Xác nhận'),
    no: t('cancel'),
  });
}

const Recorded = observer(({ of }: { of: () => MedicineRequest }) => {
  const request = of();
  return inPlace(request.doses)
    .filter(({ status }) => status !== EMedicineUsedStatus.waitingForUse)
    .map((dose) => (
      <span key={dose.id} className={styles.recorded} data-tone="waiting">
        <Icon name="ic_medicine_warning" size={20} />
        {outcomeOf(request, dose)}
      </span>
    ));
});

/** Lets the teacher change what was recorded. */
export function chooseResult(
  app: App,
  { status }: MedicineDose,
): Promise<EMedicineUsedStatus | undefined> {
  const { waitingForUse, notUse, used } = EMedicineUsedStatus;
  const others = [waitingForUse, notUse, used].filter((other) => other !== status);
  return chooseOption(app.layers, {
    options: others.map((value) => {
      const { label, icon } = outcomes[value].option;
      return { value, label: t(label), icon };
    }),
  });
}
