/*
 * Holds the two dialogs around a dose: one asks for confirmation before a result goes to the
 * parents, the other offers the results that a dose can be changed to. Neither writes anything;
 * they return the answer, and the caller acts on it.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import { Picture } from '#ui/pictures/picture.tsx';
import styles from './ask.module.css';
import { typeLabels } from './card/request-text';
import { outcomeOf, outcomes, type RecordedStatus, told } from './outcomes';
import { type DayRow, doseNumber, EMedicineUsedStatus, type MedicineDose, mayBe } from './records';

/**
 * Asks before a result goes out to the parents, with what tells this dose from the next, and with
 * what was recorded of the request that day, also while the question shows.
 */
export function askToRecord(app: App, row: () => DayRow, status: RecordedStatus): Promise<boolean> {
  const { question, picture } = told[status];
  return confirm(app.layers, {
    title: question,
    picture: <Illustration name={picture} />,
    message: (
      <>
        Thông tin sẽ được gửi tới Phụ huynh.
        <br />
        {question}?
        <About row={row} />
      </>
    ),
    yes: t('Xác nhận'),
    no: t('cancel'),
  });
}

const About = observer(({ row }: { row: () => DayRow }) => {
  // The row is read here, inside the observer, so that MobX redraws the question when something
  // changes. Had `askToRecord` passed the row itself, the dialog would keep what was true when it
  // opened.
  const { request, dose } = row();
  const { child, content, types, photos, doses } = request;
  const number = doseNumber(request, dose);
  // All doses of the request are looked through, so an earlier result of this same dose is listed
  // too.
  const recorded = doses.filter(({ status }) => status !== EMedicineUsedStatus.waitingForUse);
  // A request is shown by its text; without one, its types and first photo stand in. The number of
  // the dose is left out when `doseNumber` gives none.
  return (
    <>
      <span className={styles.child}>
        {formatNameWithDetail(child.fullName, child.nickName)}
        {number && `, ${number}`}
      </span>
      {content ? (
        <span className={styles.content}>{content}</span>
      ) : (
        <>
          {types.map((type) => typeLabels[type]).join(', ')}
          {photos[0] && <Picture photo={smallPhoto(photos[0], 384)} className={styles.photo} />}
        </>
      )}
      {recorded.map((one) => (
        <span key={one.id} className={styles.recorded} data-tone="waiting">
          Đã ghi nhận: {outcomeOf(request, one)}
        </span>
      ))}
    </>
  );
});

/** Lets the teacher change what was recorded. */
export function chooseResult(
  app: App,
  dose: MedicineDose,
): Promise<EMedicineUsedStatus | undefined> {
  const { waitingForUse, notUse, used } = EMedicineUsedStatus;
  // Keeps a fixed order and drops the present status and those that `mayBe` rules out. A used dose
  // can thus be offered `waitingForUse` and `notUse`, in that order.
  const others = [waitingForUse, notUse, used].filter(
    (other) => other !== dose.status && mayBe(dose, other),
  );
  return chooseOption(app.layers, {
    options: others.map((value) => {
      const { label, icon } = outcomes[value].option;
      return { value, label: t(label), icon };
    }),
  });
}
