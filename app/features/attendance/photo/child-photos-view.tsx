/*
 * Draws the two sides of a child's day, arrival and departure, from a ChildPhotos controller. The
 * header is a component of its own, so that the page and the sheet can each place it where they
 * need it. Presses go back to the controller by direction, and a row it replaces after a new photo
 * redraws both parts.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { Picture } from '#ui/pictures/picture.tsx';
import { AttendanceStatus } from '../records';
import type { ChildPhotos } from './child-photos';
import styles from './child-photos-view.module.css';

/**
 * Keyed by the same two statuses that sides gives as direction, so the lookup can't miss. The
 * constant assertion keeps the exact names, which the icons and translations are looked up by.
 */
const looks = {
  [AttendanceStatus.attended]: {
    icon: 'ic_attendance_image_in_school',
    empty: 'attendance_image_empty_in_school',
    tone: 'leave',
  },
  [AttendanceStatus.goneHome]: {
    icon: 'ic_attendance_image_come_home',
    empty: 'attendance_image_empty_come_home',
    tone: 'waiting',
  },
} as const;

interface ChildPhotosProps {
  photos: ChildPhotos;
}

/**
 * The child is taken out of photos while rendering, so the observer notices when a retake replaces
 * it.
 */
export const ChildOfPhotos = observer(({ photos: { child, showsClass } }: ChildPhotosProps) => (
  <ChildHeader
    fullName={child.fullName}
    nickname={child.nickName}
    photo={child.avatarUrl}
    className={showsClass ? child.className : undefined}
  />
));

/** The photos of arrival and departure, with the ways to take them and to look closer. */
export const ChildPhotosView = observer(({ photos }: ChildPhotosProps) =>
  photos.sides.map(({ direction, photo, hour }) => {
    // Both sides are drawn even without photos. An empty side offers only the camera; one with a
    // photo can be opened by the picture or by the zoom button, and taking a photo again is
    // possible in either case.
    const { icon, empty, tone } = looks[direction];
    return (
      <section key={direction} className={styles.side} data-tone={tone}>
        {photo ? (
          <button type="button" className={styles.photo} onClick={() => photos.view(direction)}>
            <Picture photo={photo} whole alt={t('view_images')} />
          </button>
        ) : (
          <div className={styles.empty}>
            <Icon name="ic_attendance_image_empty" size={40} />
            {t(empty)}
          </div>
        )}
        <Icon name={icon} size={64} className={styles.kind} />
        <div className={styles.buttons}>
          <IconButton
            icon="ic_camera"
            label={t('Chụp ảnh')}
            onPhoto
            onClick={() => photos.retake(direction)}
          />
          {photo && (
            <IconButton
              icon="ic_camera_zoom_in"
              label={t('view_images')}
              onPhoto
              onClick={() => photos.view(direction)}
            />
          )}
        </div>
        {!photos.hidesHours && <p className={styles.hour}>{hour}</p>}
      </section>
    );
  }),
);
