/*
 * Draws the staff member's own working day, with a button that opens the month and, once the day
 * is known, the next step below it. Counted only decides here whether the card stands and is
 * marked busy; its figures are ignored, and the day itself comes from the home's ownTime.
 */
import { observer } from 'mobx-react-lite';
import { ownDayState } from '#features/time-keeping/own-day.ts';
import { NextStep, OwnDayText } from '#features/time-keeping/own-day-text.tsx';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { DayHome } from '../day-home';
import { Counted } from './counted';
import styles from './own-day-card.module.css';
import { Pending } from './parts/pending';

/** When the signed-in member of staff came and left, and the next step. */
export const OwnDayCard = observer(({ home }: { home: DayHome }) => {
  const { dashboard, ownTime: own } = home;
  const { day } = own;
  // Stays undefined until there is a day, and both the text and the next step depend on it. The
  // step stands outside the button, so tapping it doesn't open the month too.
  const state = day && ownDayState(day, own.isByFace);
  return (
    <Counted of={dashboard} figure="ownDay">
      {() => (
        <section className={styles.card} data-clock={own.mayClock || undefined}>
          <button type="button" className={styles.day} onClick={() => own.openMonth()}>
            <span className={styles.texts}>
              <b className={styles.title}>{t('time_keeping')}</b>
              {state ? (
                <OwnDayText own={own} day={day} state={state} />
              ) : (
                <Pending value={undefined} like="Cô chưa chấm công hôm nay!" />
              )}
            </span>
            <Icon name="ic_face_setting_teacher" size={44} />
          </button>
          {state && <NextStep own={own} state={state} />}
        </section>
      )}
    </Counted>
  );
});
