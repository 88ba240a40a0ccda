/*
 * Shows the result of today and the button for what comes next, both derived from the same day.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { type OwnDay, ownDayState } from '../own-day';
import { NextStep, OwnDayText } from '../own-day-text';
import type { OwnTime } from '../own-time';
import styles from './today-card.module.css';

/** Where today stands, with the next step. */
export const TodayCard = observer(({ own, day }: { own: OwnTime; day: OwnDay }) => {
  // This state regards whether clocking goes by face and serves the next step. The text gets one
  // computed with false, so it is worded without regard to the face.
  const state = ownDayState(day, own.isByFace);
  return (
    <Card className={styles.card}>
      <h2>{t(day.arrival ? 'result_time_keeping' : 'time_keeping')}</h2>
      <div className={styles.text}>
        <OwnDayText own={own} day={day} state={ownDayState(day, false)} />
      </div>
      <NextStep own={own} state={state} />
    </Card>
  );
});
