/*
 * Puts the state of a day into words and offers the button that fits it. Both components take the
 * state as worked out by the caller and ask `own` whom it is about and whether the day is today.
 * The buttons do no work themselves but hand over to `own`, which opens the next page or shows a
 * warning.
 */
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { OwnDay, OwnDayState } from './own-day';
import styles from './own-day-text.module.css';
import type { OwnTime } from './own-time';

interface OwnDayTextProps {
  state: OwnDayState;
  day: OwnDay;
  own: OwnTime;
}

/** How the day of the signed-in member of staff stands. */
export function OwnDayText({ state, day, own }: OwnDayTextProps) {
  const gender = own.honorific;
  // There is no default: a state added to `OwnDayState` needs its own case here, or the component
  // returns undefined.
  switch (state) {
    case 'on leave':
      // The longer sentences speak of today, so any other day gets the neutral wording.
      if (!own.isToday) return t('Nghỉ có phép');
      return t(own.isMan ? 'Thầy nghỉ có phép hôm nay!' : 'Cô nghỉ có phép hôm nay!');
    case 'absent':
      if (!own.isToday) return t('Nghỉ không phép');
      return t(own.isMan ? 'Thầy nghỉ không phép hôm nay!' : 'Cô nghỉ không phép hôm nay!');
    case 'face unknown':
      return t('face_setting_teacher_desc');
    case 'not there yet':
      return own.isToday ? t('not_marked_time_today', { gender }) : t('no_data_time_keeping');
    case 'at work':
      return (
        <span>
          {t('marked_time_start', { gender })} <Time of={day.arrival} />
        </span>
      );
    case 'over':
      return (
        <span className={styles.times}>
          <span>
            {t('Giờ đến')} <Time of={day.arrival} />
          </span>
          <span>
            {t('Giờ về')} <Time of={day.departure} />
          </span>
        </span>
      );
  }
}

function Time({ of: time }: { of: Date | undefined }) {
  return <b className={styles.time}>{formatDate(time, 'HHhmm')}</b>;
}

/** What can be done about it now. */
export function NextStep({ state, own }: { state: OwnDayState; own: OwnTime }) {
  // Stands before the check of `mayClock`, so that setting up the face is offered on other days
  // than today, too.
  if (state === 'face unknown') {
    return (
      <Button look="tint" icon="ic_face_smile" block onClick={() => own.setUpFace()}>
        {t('Thiết lập nhận diện')}
      </Button>
    );
  }
  // From here on the buttons clock in or out, which needs a school that clocks by face and the day
  // of today.
  if (!own.mayClock) return null;
  if (state === 'not there yet') {
    return (
      <Button look="tint" icon="ic_time_keeping" block onClick={() => own.clockIn()}>
        {t('Chấm công đến')}
      </Button>
    );
  }
  if (state === 'at work') {
    return (
      <Button look="tint" icon="ic_time_keeping" block onClick={() => own.clockOut()}>
        {t('Chấm công về')}
      </Button>
    );
  }
  // On leave, absent or already gone home: nothing is left to do.
  return null;
}
