/*
 * Keeps one child's attendance row for a day and derives from it what to show for arrival and
 * departure. Viewing opens the photos that exist and may lead on to the camera; retaking opens the
 * camera screen of the area and waits for the row it closes with. That row replaces child, from
 * which the sides are worked out anew.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import { areas, hidesHours } from '../areas';
import { AttendanceStatus, type Direction } from '../records';
import { attendanceRoutes, type ChildPhotosArgs, type PhotoArgs } from '../routes';
import type { StudentAttendanceRow } from '../rows';
import { logAttendance } from '../status-changes';
import styles from './photos.module.css';

interface PhotoSide {
  direction: Direction;
  /** Absent also when a photo is there without an hour: it belongs to a result that was cancelled. */
  photo: string | undefined;
  /** When the child came or went. */
  hour: string;
}

/** The photos of a child's arrival and departure on one day. */
export class ChildPhotos {
  /**
   * Replaced as a whole after a retake, never changed in place, since only the reference is
   * observed.
   */
  child: StudentAttendanceRow;
  readonly date: Date;
  readonly showsClass: boolean;
  readonly hidesHours: boolean;

  constructor(
    readonly app: App,
    { argumentStudent, argumentClassroom, argumentDate }: ChildPhotosArgs,
  ) {
    this.child = argumentStudent;
    this.date = argumentDate;
    this.showsClass = argumentClassroom.ClassroomId === WHOLE_SCHOOL_ID;
    this.hidesHours = hidesHours(app.area, argumentClassroom);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get sides(): PhotoSide[] {
    const { arrivalTime, arrivalImage, departureTime, departureImage } = this.child;
    const { clock } = areas[this.app.area].photos;
    // A missing time formats to nothing and shows as a dash, so the label always has something
    // after it.
    const hour = (time: Date | undefined) => formatDate(time, clock) || '-';
    return [
      {
        direction: AttendanceStatus.attended,
        photo: arrivalTime && arrivalImage,
        hour: `${t('time_in_school')}: ${hour(arrivalTime)}`,
      },
      {
        direction: AttendanceStatus.goneHome,
        photo: departureTime && departureImage,
        hour: `${t('time_come_home')}: ${hour(departureTime)}`,
      },
    ];
  }

  has(direction: Direction): boolean {
    // Counts a photo only if its hour is known too, because sides leaves it out otherwise.
    return this.sides.some((side) => side.direction === direction && side.photo);
  }

  start() {
    logAttendance(this.app, 'Xem ảnh điểm danh');
  }

  async view(direction: Direction): Promise<void> {
    const { layers } = this.app;
    // The viewer gets only sides that have a photo, so positions are counted among these: with a
    // departure photo alone, departure is at 0, not 1. The direction asked for must have a photo,
    // or it isn't found.
    const shown = this.sides.filter(({ photo }) => photo);
    const start = shown.findIndex((side) => side.direction === direction);
    let again: Direction | undefined;
    const photos = shown.map(({ photo }) => photo);
    await viewPhotos(layers, photos, {
      start,
      caption: (index) => (
        <div className={styles.caption}>
          <Button
            icon="ic_camera"
            onClick={() => {
              // Only notes the side and closes the viewer. The camera opens after viewPhotos has
              // ended, so the two don't lie over each other.
              again = shown[index]?.direction;
              void layers.back();
            }}
          >
            {t('Chụp lại')}
          </Button>
          {shown[index]?.hour}
        </div>
      ),
    });
    // Unset when the viewer was just closed. Both directions are above zero, so this check doesn't
    // lose one.
    if (again) await this.retake(again);
  }

  async retake(direction: Direction): Promise<void> {
    const { area, navigator } = this.app;
    const args: PhotoArgs = {
      argumentAttendanceFor: direction,
      argumentStudent: this.child,
      argumentDate: this.date,
      argumentCanToGallery: areas[area].photos.namesChild,
    };
    const changed = await navigator.open(attendanceRoutes[area].byPhoto, args);
    // Closing the camera without marking gives no row, and the old one stays.
    if (changed) this.child = changed;
  }
}
