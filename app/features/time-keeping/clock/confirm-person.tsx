/*
 * Shows the recognised person with the choice between another photo and the confirmation. It
 * decides nothing itself: both answers go to callbacks of Clocking, which closes the sheet.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import type { Clocking } from './clocking';
import styles from './confirm-person.module.css';

interface ConfirmPersonProps {
  clocking: Clocking;
  name: string;
  onRetake: () => void;
  /**
   * May be pressed again after a failure, as the panel then stays open.
   */
  onConfirm: () => void;
}

/** Asks the signed-in member of staff, who was recognised, whether to clock in or out. */
export const ConfirmPerson = observer(
  ({ clocking, name, onRetake, onConfirm }: ConfirmPersonProps) => {
    // The name comes from the recognition, photo and role from the session. They belong together
    // because Clocking accepts only the person whose id is that of the session.
    const { EmployeeAvatar, Role } = clocking.app.session.teacher;
    // While saving, the retake is disabled and the confirmation shows as busy, so the photo can't
    // be given up halfway through its own write.
    return (
      <div className={styles.panel}>
        <div className={styles.avatar}>
          <Avatar photo={EmployeeAvatar} size={64} />
          <Icon name="ic_tick_circle_v3" />
        </div>
        <div>
          <h2 className={styles.name}>{name}</h2>
          <p className={styles.role}>{Role?.RoleName}</p>
        </div>
        <div className={styles.answers}>
          <Button
            look="secondary"
            size="large"
            icon="ic_camera_new"
            disabled={clocking.isSaving}
            onClick={onRetake}
          >
            {t('take_photo_again')}
          </Button>
          <Button size="large" icon="ic_tick_white" busy={clocking.isSaving} onClick={onConfirm}>
            {t('confirm')}
          </Button>
        </div>
      </div>
    );
  },
);
