/*
 * Shows when a child came and, where it applies, when it left. First it settles which of the two
 * directions have a place, then it draws each as a line of text or, where `controls.photos` is
 * set, as a button that opens the photo. Wording, icons and clock format come from the area, times
 * and pictures from the child's row. The next step or its outcome follows as `children`.
 */
import type { ReactNode } from 'react';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import { Picture } from '#ui/pictures/picture.tsx';
import { areas } from '../areas';
import { AttendanceStatus, type Direction } from '../records';
import { hasGoneHome } from '../rows';
import type { ChildCardProps } from './child-card';
import styles from './hours.module.css';

const texts = {
  [AttendanceStatus.attended]: {
    todo: 'Đến lớp',
    done: 'Đã đến lớp',
  },
  [AttendanceStatus.goneHome]: {
    todo: 'Ra về',
    done: 'Đã ra về',
  },
} as const;

interface HoursProps extends ChildCardProps {
  /** The next step stands beside them. */
  children: ReactNode;
}

/** When a child came and went, in words or with the photos of it. */
export function Hours({ children, ...card }: HoursProps) {
  const { child, area, controls, hidesHours, openPhoto } = card;
  const { hours, photos } = areas[area];
  // Both are needed: the child's controls must call for photos, and the area must take them in
  // place. Elsewhere the same buttons show a missing photo as such, not as a camera.
  const takesPhotos = controls.photos && photos.inPlace;
  // Where photos are taken in place, the departure needs its place before the child has left, or
  // there would be nothing to tap. Otherwise it appears only afterwards.
  const directions: Direction[] =
    hasGoneHome(child) || takesPhotos
      ? [AttendanceStatus.attended, AttendanceStatus.goneHome]
      : [AttendanceStatus.attended];

  return (
    <div className={styles.hours}>
      {directions.map((direction) => {
        const isArrival = direction === AttendanceStatus.attended;
        const time = isArrival ? child.arrivalTime : child.departureTime;
        const photo = isArrival ? child.arrivalImage : child.departureImage;
        const clock = formatDate(time, hours.clock);
        const { todo, done } = texts[direction];
        // The labels bring their own colon and space: `Giờ đến: ` and `07:45` simply join to `Giờ
        // đến: 07:45`.
        const said = hidesHours ? t(done) : t(hours[direction].label) + clock;
        if (!controls.photos) {
          return (
            <p key={direction} className={styles.text}>
              <Icon name={hidesHours ? 'ic_circle_check' : hours[direction].icon} size={20} />
              {said}
            </p>
          );
        }
        // A place to take a photo shows the full words once there is an hour, and before that what
        // is still to do. A photo merely to look at gets the bare hour, or no caption where hours
        // are hidden.
        const caption = takesPhotos ? (time ? said : t(todo)) : !hidesHours && clock;
        // `|| undefined` drops the attribute; React would write a false `data-wide` out as the
        // text "false". The picture needs both an hour and a photo, else an icon fills the place.
        return (
          <button
            key={direction}
            type="button"
            className={styles.photo}
            data-wide={takesPhotos || undefined}
            aria-label={said}
            onClick={() => openPhoto(direction, child)}
          >
            {time && photo ? (
              <Picture photo={smallPhoto(photo, 384)} />
            ) : (
              <Icon name={takesPhotos ? 'ic_camera' : 'ic_no_image'} />
            )}
            {caption && <small>{caption}</small>}
          </button>
        );
      })}
      {children}
    </div>
  );
}
