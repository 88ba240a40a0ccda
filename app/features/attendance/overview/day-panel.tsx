import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { AttendanceStatus } from '../records';
import type { AttendanceOverview } from './attendance-overview';
import styles from './day-panel.module.css';

/** What is done with the whole class at once. */
export const DayPanel = observer(({ overview }: { overview: AttendanceOverview }) => {
  const { app, dayController, mayNotify, marksByFace } = overview;
  if (!mayNotify && !marksByFace) return null;
  const isClassic = app.area === 'classic';
  const arrive = () => dayController.markByFace(AttendanceStatus.attended);
  const goHome = () => dayController.markByFace(AttendanceStatus.goneHome);
  return (
    <footer className={styles.panel}>
      {mayNotify && (
        <div className={styles.notify}>
          <Icon name={isClassic ? 'ic_mail_box' : 'ic_attendance_notify'} size={32} />
          <p>
            {isClassic && <strong>{t('sent_notification')}</strong>}
            {t('notification_send_attendance')}
          </p>
          <Button onClick={dayController.notifyParents}>
            {t(isClassic ? 'Gửi' : 'sent_notification')}
          </Button>
        </div>
      )}
      {marksByFace && (
        <div className={styles.byFace}>
          {isClassic ? (
            <>
              <Button look="secondary" size="large" onClick={goHome}>
                {t('Điểm danh về')}
              </Button>
              <Button size="large" onClick={arrive}>
                {t('Điểm danh đến')}
              </Button>
            </>
          ) : (
            <>
              <Button icon="ic_camera" size="large" onClick={arrive}>
                {t('in_school')}
              </Button>
              <Button icon="ic_camera" size="large" onClick={goHome}>
                {t('gone_home')}
              </Button>
            </>
          )}
        </div>
      )}
    </footer>
  );
});
