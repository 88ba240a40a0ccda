import { watchPosture } from './posture';

export type Lens = 'back' | 'front';

export interface Camera {
  /** Turns it on; the user is asked first when she has not allowed it yet. */
  open(lens: Lens): Promise<OpenCamera>;
}

export interface OpenCamera {
  readonly stream: MediaStream;
  readonly lens: Lens;
  /** Whether there is a camera on the other side, too. */
  readonly hasOtherLens: boolean;
  /** Absent where the camera can't zoom. */
  readonly zoomRange: { min: number; max: number } | undefined;
  readonly hasTorch: boolean;
  zoomTo(zoom: number): void;
  /** Both from 0 to 1, from the top left corner. */
  focusOn(x: number, y: number): void;
  light(on: boolean): void;
  /** Degrees by which a photo taken now has to be turned clockwise to stand upright. */
  tilt(): number;
  close(): void;
}

export class CameraError extends Error {
  constructor(readonly reason: 'refused' | 'missing' | 'failed') {
    super(`Camera ${reason}`);
  }
}

/** What the browsers' types don't tell yet. */
interface PhotoSettings {
  zoom?: number;
  torch?: boolean;
  focusMode?: 'single-shot';
  pointsOfInterest?: { x: number; y: number }[];
}

type PhotoCapabilities = { zoom?: { min: number; max: number }; torch?: boolean };

export const browserCamera: Camera = {
  async open(wanted) {
    const stream = await startStream(wanted);
    const [track] = stream.getVideoTracks();
    const { zoom, torch = false } = (track?.getCapabilities?.() ?? {}) as PhotoCapabilities;
    const set = (settings: PhotoSettings) =>
      void track
        ?.applyConstraints({ advanced: [settings as MediaTrackConstraintSet] })
        .catch(console.debug);
    // Their number is known only once the camera is allowed.
    const devices = await navigator.mediaDevices.enumerateDevices();
    const hasOtherLens = devices.filter(({ kind }) => kind === 'videoinput').length > 1;
    // The only one there is comes for either wish.
    const lens = hasOtherLens ? wanted : 'back';
    const posture = watchPosture();
    return {
      stream,
      lens,
      hasOtherLens,
      zoomRange: zoom && { min: zoom.min, max: zoom.max },
      hasTorch: torch,
      zoomTo: (level) => set({ zoom: level }),
      focusOn: (x, y) => set({ pointsOfInterest: [{ x, y }], focusMode: 'single-shot' }),
      light: (on) => set({ torch: on }),
      tilt: () => (lens === 'front' ? posture.turned() : 360 - posture.turned()) % 360,
      close() {
        posture.stop();
        for (const each of stream.getTracks()) each.stop();
      },
    };
  },
};

async function startStream(lens: Lens): Promise<MediaStream> {
  // Without https there is no such object.
  if (!navigator.mediaDevices) throw new CameraError('missing');
  const facingMode = lens === 'back' ? 'environment' : 'user';
  const size = { width: { ideal: 1920 }, height: { ideal: 1080 } };
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode, ...size } });
  } catch (error) {
    const name = error instanceof DOMException ? error.name : '';
    if (name === 'NotAllowedError') throw new CameraError('refused');
    throw new CameraError(name === 'NotFoundError' ? 'missing' : 'failed');
  }
}
