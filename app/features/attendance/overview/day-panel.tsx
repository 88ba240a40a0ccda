/*
 * Puts the actions for a whole class at the foot of the day: telling the parents, and marking by
 * face in a given direction. AttendanceOverview decides which of them are offered, and the day
 * controller carries them out.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { ActionLine } from '#ui/basics/action-line.tsx';
import { Button } from '#ui/basics/button.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import type { AttendanceOverview } from './attendance-overview';
import styles from './day-panel.module.css';

/** What is done with the whole class at once. */
export const DayPanel = observer(({ overview }: { overview: AttendanceOverview }) => {
  // These are read from observable state during the render, so the foot comes and goes with the
  // tab, the day and the state of the list.
  const { area, day, dayController, notice, marksByFace } = overview;
  // Parents are told of no class that could not be read.
  if (day.children.state === 'error' || (!notice && !marksByFace)) return null;
  // At least one of the two parts is present here, so the foot is never drawn empty.
  return (
    <PageFoot>
      {notice && (
        <ActionLine
          icon={notice.icon}
          title={notice.title && t(notice.title)}
          text={t('notification_send_attendance')}
        >
          <Button onClick={dayController.notifyParents}>{t(notice.send)}</Button>
        </ActionLine>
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
    </PageFoot>
  );
});
