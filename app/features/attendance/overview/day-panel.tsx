import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { AttendanceOverview } from './attendance-overview';
import styles from './day-panel.module.css';

/** What is done with the whole class at once. */
export const DayPanel = observer(({ overview }: { overview: AttendanceOverview }) => {
  const { area, day, dayController, notice, marksByFace } = overview;
  // Parents are told of no class that could not be read.
  if (day.children.state === 'error' || (!notice && !marksByFace)) return null;
  return (
    <footer className={styles.panel}>
      {notice && (
        <div className={styles.notify}>
          <Icon name={notice.icon} size={32} />
          <p>
            {notice.title && <strong>{t(notice.title)}</strong>}
            <span>{t('notification_send_attendance')}</span>
          </p>
          <Button onClick={dayController.notifyParents}>{t(notice.send)}</Button>
        </div>
      )}
      {marksByFace && (
        <div className={styles.byFace}>
          {area.faceButtons.map(({ direction, label, ...look }) => (
            <Button
              key={direction}
              {...look}
              size="large"
              onClick={() => dayController.markByFace(direction)}
            >
              {t(label)}
            </Button>
          ))}
        </div>
      )}
    </footer>
  );
});
