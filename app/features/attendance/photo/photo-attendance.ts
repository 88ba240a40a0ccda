import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { weekdayDateLabel } from '#text/dates.ts';
import { withChildTitle, withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { CameraSession } from '#ui/pictures/camera/camera-session.ts';
import { choosePhotos } from '#ui/pictures/choose-photos.ts';
import { areas } from '../areas';
import { AttendanceStatus } from '../records';
import type { PhotoArgs } from '../routes';
import { isAsMarked, type StudentAttendanceRow } from '../rows';
import { changedDay, changeStatus, isChanging, type StatusChangeName } from '../status-changes';

/** Records one child's arrival or departure with a photo, or without one after all. */
export class PhotoAttendance {
  readonly camera: CameraSession;

  constructor(
    readonly app: App,
    readonly args: PhotoArgs,
    private readonly page: Pick<Layer<StudentAttendanceRow>, 'open' | 'close'>,
  ) {
    this.camera = new CameraSession(app.layers);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isArrival(): boolean {
    return this.args.argumentAttendanceFor === AttendanceStatus.attended;
  }

  private get change(): StatusChangeName {
    return this.isArrival ? 'arrive' : 'goHome';
  }

  /** Once the child is marked, only a photo can be added. */
  get mayDoWithoutPhoto(): boolean {
    const { argumentStudent: child } = this.args;
    return this.namesChild && !isAsMarked(child, changedDay(this.change, child));
  }

  get title(): string {
    return t(areas[this.app.area].photos.titles[this.args.argumentAttendanceFor]);
  }

  get namesChild(): boolean {
    return areas[this.app.area].photos.namesChild;
  }

  get subtitle(): string | undefined {
    return this.namesChild ? weekdayDateLabel(this.args.argumentDate) : undefined;
  }

  /** The child's name and what tells it best from others. */
  get names(): string[] {
    const { fullName = '', nickName, className } = this.args.argumentStudent;
    const { namesClass } = areas[this.app.area].photos;
    const detail = withChildTitle(nickName) || (namesClass && withClassTitle(className));
    return detail ? [fullName, detail] : [fullName];
  }

  get hasGallery(): boolean {
    return this.args.argumentCanToGallery ?? false;
  }

  async start() {
    const isOn = await this.camera.start();
    // Elsewhere the child can be marked without a photo, too.
    if (!isOn && !this.namesChild) this.page.close();
  }

  dispose() {
    this.camera.dispose();
  }

  async openGallery() {
    const [photo] = await choosePhotos(this.app, { from: 'library' });
    if (photo) this.camera.hold(photo);
  }

  async usePhoto() {
    const { photo } = this.camera;
    if (photo) await this.save(photo);
  }

  markWithoutPhoto() {
    return this.save();
  }

  /** It takes its time on a slow line; whoever doesn't want to wait may go on with other children. */
  get isSaving(): boolean {
    return isChanging(this.app, this.args.argumentStudent);
  }

  /** When it fails the photo stays, to be sent again. */
  private async save(photo?: File) {
    const { argumentStudent: child, argumentDate: date } = this.args;
    const changed = await changeStatus(this.app, this.change, child, date, photo);
    if (changed && this.page.open) this.page.close(changed);
  }
}
