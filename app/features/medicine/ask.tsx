import type { App } from '#app.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import styles from './ask.module.css';
import { outcomes, type RecordedStatus, told } from './outcomes';
import { EMedicineUsedStatus, type MedicineDose, type MedicineRequest } from './records';

/** Asks before a result goes out to the parents, with what tells this request from the next. */
export function askToRecord(
  app: App,
  { child, content }: MedicineRequest,
  status: RecordedStatus,
): Promise<boolean> {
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
      </>
    ),
    yes: t('Xác nhận'),
    no: t('cancel'),
  });
}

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
