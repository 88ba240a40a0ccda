import { makeAutoObservable, observableRef } from 'mobx';
import { browserCamera, CameraError, type Lens, type OpenCamera } from '#platform/camera.ts';
import type { Layers } from '#ui/layers.ts';
import { makeJpeg, prepareJpeg } from '../jpeg/jpeg';
import { showCameraPermissionSheet, showNoCameraDialog } from './camera-access';

/** A page opens with the lens that the one before was left with. */
let lens: Lens = 'back';

/** The camera of one page: its live picture, or the photo that was taken with it. */
export class CameraSession {
  camera: OpenCamera | undefined = undefined;
  /** The photo that shows in place of the live picture. */
  photo: File | undefined = undefined;
  failed = false;
  torch = false;
  zoom = 1;
  #view: HTMLVideoElement | null = null;
  /** The camera is on a moment before its picture shows, and a quick thumb may want it by then. */
  #firstPicture: Promise<unknown> = Promise.resolve();
  #opening = 0;
  /** Not once the page has gone, though a sheet that lay over it may close later and want it back. */
  #isInUse = false;
  #isCovered = false;
  /** Why there is no picture is being told, also while she comes back from another app. */
  #isTelling = false;
  /** By the time that the photo is given up, another page may lie on top. */
  #heldOn: Layers['top'];

  constructor(private readonly layers: Layers) {
    makeAutoObservable<this, 'layers'>(
      this,
      { camera: observableRef, photo: observableRef, layers: false },
      { autoBind: true },
    );
  }

  get mirrored(): boolean {
    return this.camera?.lens === 'front';
  }

  /**
   * Turns the camera on. False when there is none or the user doesn't allow it, which she has been
   * told then: the page has to close.
   */
  async start(): Promise<boolean> {
    document.addEventListener('visibilitychange', this.followSight);
    this.#isInUse = true;
    return this.open();
  }

  dispose() {
    document.removeEventListener('visibilitychange', this.followSight);
    this.#isInUse = false;
    this.release();
  }

  /** Another page has come to lie over this one, or has gone. */
  cover(isCovered: boolean) {
    this.#isCovered = isCovered;
    this.followSight();
  }

  /** For the video element in which the live picture shows. */
  showIn(view: HTMLVideoElement | null) {
    this.#view = view;
    this.#showLive();
  }

  #showLive() {
    const view = this.#view;
    if (!view) return;
    prepareJpeg();
    this.#firstPicture = new Promise((shows) =>
      view.addEventListener('playing', shows, { once: true }),
    );
    view.srcObject = this.camera?.stream ?? null;
  }

  /** Takes a photo, which stays on the screen until `resume`. Gives nothing when that failed. */
  async shoot(): Promise<File | undefined> {
    const { camera } = this;
    const view = this.#view;
    if (!camera || !view) return undefined;
    await this.#firstPicture;
    if (this.camera !== camera || view.paused) return undefined;
    view.pause();
    try {
      const frame = await frameOf(view);
      const photo = await makeJpeg(frame, { quality: 92, turn: camera.tilt() });
      this.hold(photo);
      return photo;
    } catch (error) {
      console.debug(error);
      this.offerAnotherTry();
      return undefined;
    }
  }

  /** Shows a photo from elsewhere in place of one that was taken. */
  hold(photo: File) {
    this.#view?.pause();
    this.photo = photo;
    this.#heldOn = this.layers.top;
    this.layers.noteEntry();
  }

  async resume() {
    if (!this.#isInUse) return;
    this.photo = undefined;
    this.layers.forgetEntries(this.#heldOn);
    prepareJpeg();
    if (this.camera) await this.#view?.play().catch(console.debug);
    else await this.open();
  }

  tryAgain() {
    void this.open();
  }

  async switchLens() {
    lens = lens === 'back' ? 'front' : 'back';
    await this.open();
  }

  zoomTo(zoom: number) {
    const range = this.camera?.zoomRange;
    if (!range) return;
    this.zoom = Math.min(Math.max(zoom, range.min), range.max);
    this.camera?.zoomTo(this.zoom);
  }

  toggleTorch() {
    this.torch = !this.torch;
    this.camera?.light(this.torch);
  }

  private async open(): Promise<boolean> {
    if (!this.#isInUse) return false;
    this.release();
    this.failed = false;
    // It opens on the return.
    if (this.#isOutOfSight) return true;
    const opening = this.#opening;
    // Meanwhile the page may have closed, or the lens been switched again.
    const isOver = () => opening !== this.#opening;
    try {
      const camera = await browserCamera.open(lens);
      if (isOver()) camera.close();
      else this.use(camera);
      return true;
    } catch (error) {
      return isOver() || this.explain(error);
    }
  }

  private use(camera: OpenCamera) {
    this.camera = camera;
    this.#showLive();
    // The system has taken it away: it would go on with black photos.
    camera.stream.getVideoTracks()[0]?.addEventListener('ended', () => {
      if (this.camera === camera) this.offerAnotherTry();
    });
  }

  private async explain(error: unknown): Promise<boolean> {
    console.debug(error);
    const reason = error instanceof CameraError ? error.reason : 'failed';
    if (this.#isTelling) return true;
    this.#isTelling = true;
    if (reason === 'refused') await showCameraPermissionSheet(this.layers);
    if (reason === 'missing') await showNoCameraDialog(this.layers);
    this.#isTelling = false;
    // She has allowed it meanwhile.
    if (this.camera) return true;
    this.offerAnotherTry();
    return reason === 'failed';
  }

  private offerAnotherTry() {
    this.release();
    this.failed = true;
  }

  private release() {
    this.#opening++;
    this.camera?.close();
    this.camera = undefined;
    this.torch = false;
    this.zoom = 1;
    if (this.#view) this.#view.srcObject = null;
  }

  get #isOutOfSight(): boolean {
    return this.#isCovered || document.hidden;
  }

  /** Nobody wants to be filmed unseen, and other apps may need the camera. */
  private followSight() {
    if (this.#isOutOfSight) this.release();
    else if (!this.photo) void this.open();
  }
}

/** Reading the picture here would hold up the page: newer browsers leave that to the worker. */
async function frameOf(view: HTMLVideoElement): Promise<VideoFrame | ImageBitmap> {
  if (!('VideoFrame' in window)) return createImageBitmap(view);
  const frame = new VideoFrame(view);
  if (frame.displayWidth === view.videoWidth) return frame;
  // It has forgotten how the camera was turned.
  frame.close();
  return createImageBitmap(view);
}
