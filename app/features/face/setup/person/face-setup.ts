import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { honorificFor } from '#text/names.ts';
import { choosePhotoSource, choosePhotos } from '#ui/pictures/choose-photos.ts';
import { enrol, isEnrolling } from '../capture/enrolment';
import type { FaceOwner } from '../face-owner';
import { ALL_POSES, type FacePhotos, type FacePose } from '../poses';
import { needRenewal } from '../records';
import { fetchFacePhotos, fetchFaceSettings } from '../requests';
import { faceRoutes } from '../routes';

/** The photos of one face, each of which can be taken anew. */
export class FaceSetup {
  readonly photos: Loader<string, FacePhotos>;
  /** A colleague may have set up some of the poses since the list was read. */
  private readonly settings: Loader<FaceOwner, void>;

  constructor(
    readonly app: App,
    readonly owner: FaceOwner,
    readonly title: string,
  ) {
    this.photos = new Loader((id, signal) => fetchFacePhotos(app, id, signal));
    this.settings = new Loader(async (_, signal) => {
      owner.settings = await fetchFaceSettings(app.service, owner, signal);
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    return this.refresh();
  }

  async refresh(): Promise<void> {
    const { owner, photos, settings } = this;
    await Promise.all([photos.load(owner.id), settings.load(owner)]);
  }

  get isChild(): boolean {
    return this.owner.kind === 'child';
  }

  /** The newer teachers' page has no place for a smile. */
  get hasExtras(): boolean {
    return this.isChild && this.app.area !== 'newer';
  }

  /** Of staff the school service doesn't say which photos it has noted, so that they are counted. */
  get count(): number {
    const { owner, photos } = this;
    if (this.isChild) return owner.settings.length;
    return Object.values(photos.value ?? {}).filter(Boolean).length;
  }

  get isComplete(): boolean {
    return this.count >= ALL_POSES;
  }

  get isSaving(): boolean {
    return isEnrolling(this.app, this.owner);
  }

  /** Of staff only the photos are known, not when they were taken. */
  get wantsNewPhotos(): boolean {
    return this.isChild ? needRenewal(this.owner.settings) : this.count === 0;
  }

  /** Nobody is asked for photos that she may have. */
  get isKnown(): boolean {
    return this.isChild || this.photos.value !== undefined;
  }

  get notice(): string {
    const honorific = honorificFor(this.app.session.teacher.Gender);
    if (this.isChild && this.wantsNewPhotos) {
      return `Ảnh của bé đã sử dụng được 6 tháng, ${honorific.toLowerCase()} vui lòng cập nhật ảnh mới nhất của bé nhé.`;
    }
    if (this.count > 0) {
      return `Trường hợp muốn thay đổi ảnh, ${honorific.toLowerCase()} chỉ cần chụp lại mà không cần xóa ảnh.`;
    }
    const whose = this.isChild ? ' của bé' : '';
    return `Vui lòng cung cấp 5 ảnh tương ứng với 5 góc mặt${whose} để có thể nhận diện.`;
  }

  async replace(pose: FacePose) {
    const source = await choosePhotoSource(this.app.layers);
    if (source === 'camera') await this.#takePhoto(pose);
    if (source === 'library') await this.#choosePhoto(pose);
  }

  async #takePhoto(pose: FacePose) {
    const { app, owner } = this;
    await app.navigator.open(faceRoutes[app.area].camera, { owner, pose });
  }

  async #choosePhoto(pose: FacePose): Promise<void> {
    const { app, owner } = this;
    const [photo] = await choosePhotos(app, { from: 'library' });
    if (!photo) return;
    app.analytics.log('Cài đặt', 'Cài đặt nhận diện', 'Chọn ảnh');
    const outcome = await enrol(app, owner, pose, photo, 'library');
    if (outcome === 'saved') await this.refresh();
    if (outcome === 'camera') await this.#takePhoto(pose);
    if (outcome === 'library') await this.#choosePhoto(pose);
  }

  openHelp() {
    const { device, settings } = this.app.platform;
    device.openOutside(settings.links.faceHelp);
  }

  /** Every photo is saved already. */
  finish() {
    this.app.analytics.log('Cài đặt', 'Cài đặt nhận diện', 'Lưu khuôn mặt', `${this.count}`);
    void this.app.layers.back();
  }
}
