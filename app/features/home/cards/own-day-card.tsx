import { observer } from 'mobx-react-lite';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { OwnTime } from '../own-time';
import { Counted } from './counted';
import styles from './own-day-card.module.css';
import { Pending } from './parts/pending';

/** When the signed-in member of staff came and left, and the next step. */
export function OwnDayCard({ own }: { own: OwnTime }) {
  return (
    <Counted of={own.dashboard} figure="ownDay">
      {() => (
        <section className={styles.card} data-clock={own.mayClock || undefined}>
          <button type="button" className={styles.day} onClick={() => own.openMonth()}>
            <span className={styles.texts}>
              <b className={styles.title}>{t('time_keeping')}</b>
              <OwnDayText own={own} />
            </span>
            <Icon name="ic_face_setting_teacher" size={44} />
          </button>
          <NextStep own={own} />
        </section>
      )}
    </Counted>
  );
}

const OwnDayText = observer(({ own }: { own: OwnTime }) => {
  const gender = own.honorific;
  switch (own.state) {
    case undefined:
      return <Pending value={undefined} like="Cô chưa chấm công hôm nay!" />;
    case 'on leave':
      return t('Cô nghỉ có phép hôm nay!');
    case 'absent':
      return t('Cô nghỉ không phép hôm nay!');
    case 'face unknown':
      return t('face_setting_teacher_desc');
    case 'not there yet':
      return own.isToday ? t('not_marked_time_today', { gender }) : t('no_data_time_keeping');
    case 'at work':
      return (
        <span>
          {t('marked_time_start', { gender })} <Time of={own.day?.arrival} />
        </span>
      );
    case 'over':
      return (
        <span className={styles.times}>
          <span>
            {t('Giờ đến')} <Time of={own.day?.arrival} />
          </span>
          <span>
            {t('Giờ về')} <Time of={own.day?.departure} />
          </span>
        </span>
      );
  }
});

function Time({ of: time }: { of: Date | undefined }) {
  return <b className={styles.time}>{formatDate(time, 'HHhmm')}</b>;
}

const NextStep = observer(({ own }: { own: OwnTime }) => {
  if (own.state === 'face unknown') {
    return (
      <Button look="tint" icon="ic_face_smile" block onClick={() => own.setUpFace()}>
        {t('Thiết lập nhận diện')}
      </Button>
    );
  }
  if (!own.mayClock) return null;
  if (own.state === 'not there yet') {
    return (
      <Button look="tint" icon="ic_time_keeping" block onClick={() => own.clockIn()}>
        {t('Chấm công đến')}
      </Button>
    );
  }
  if (own.state === 'at work') {
    return (
      <Button look="tint" icon="ic_time_keeping" block onClick={() => own.clockOut()}>
        {t('Chấm công về')}
      </Button>
    );
  }
  return null;
});
