import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Layer } from '#ui/layers.ts';
import { CameraSession } from '#ui/pictures/camera/camera-session.ts';
import { choosePhotos } from '#ui/pictures/choose-photos.ts';
import { loadClient } from '../../recognise';
import { poseLabel } from '../poses';
import type { FaceCaptureArgs } from '../routes';
import { enrol, isEnrolling } from './enrolment';

/** Takes one photo of a face, which is sent at once; closes when it was saved. */
export class FaceCapture {
  readonly camera: CameraSession;
  #source: 'camera' | 'library' = 'camera';

  constructor(
    readonly app: App,
    readonly args: FaceCaptureArgs,
    private readonly page: Pick<Layer<boolean>, 'open' | 'close'>,
  ) {
    this.camera = new CameraSession(app.layers);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get title(): string {
    const label = poseLabel(this.args.pose);
    return label && this.app.area === 'classic' ? `Chụp ${label.toLowerCase()}` : label;
  }

  get isSaving(): boolean {
    return isEnrolling(this.app, this.args.owner);
  }

  async start() {
    loadClient().catch(console.debug);
    // The page before this one offers the photos on the device, too.
    if (!(await this.camera.start())) this.page.close();
  }

  dispose() {
    this.camera.dispose();
  }

  async shoot() {
    this.#log('Chụp ảnh');
    this.#source = 'camera';
    if (await this.camera.shoot()) await this.send();
  }

  async choose() {
    const [photo] = await choosePhotos(this.app, { from: 'library' });
    if (!photo || !this.page.open) return;
    this.#log('Chọn ảnh');
    this.#source = 'library';
    this.camera.hold(photo);
    await this.send();
  }

  /** A photo that could not be sent stays, to be sent again. */
  async send() {
    const { app, args, camera, page } = this;
    if (!camera.photo) return;
    const outcome = await enrol(app, args.owner, args.pose, camera.photo, this.#source);
    if (!page.open || outcome === 'failed') return;
    if (outcome === 'saved') return page.close(true);
    // The system shows its photos only right after the tap, so the choice doesn't wait for the camera.
    const choosing = outcome === 'library' && this.choose();
    await camera.resume();
    await choosing;
  }

  #log(action: string) {
    this.app.analytics.log('Cài đặt', 'Cài đặt nhận diện', action);
  }
}
