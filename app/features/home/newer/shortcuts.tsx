import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { NewerHome } from './newer-home';
import styles from './shortcuts.module.css';

/** What a teacher does most. */
export const Shortcuts = observer(({ home }: { home: NewerHome }) => (
  <div className={styles.bar}>
    {home.mayTakeAttendance && (
      <button type="button" onClick={() => home.takeAttendance()}>
        <Icon name="ic_dashboard_control_attendance" />
        {t('Điểm danh')}
      </button>
    )}
    <hr />
    <button type="button" onClick={() => home.postPhotos()}>
      <Icon name="ic_dashboard_control_post_feed" />
      {t('Đăng ảnh')}
    </button>
  </div>
));
