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
  async open(lens) {
    const stream = await startStream(lens);
    const [track] = stream.getVideoTracks();
    const { zoom, torch = false } = (track?.getCapabilities?.() ?? {}) as PhotoCapabilities;
    const set = (settings: PhotoSettings) =>
      void track
        ?.applyConstraints({ advanced: [settings as MediaTrackConstraintSet] })
        .catch(console.debug);
    // Their number is known only once the camera is allowed.
    const devices = await navigator.mediaDevices.enumerateDevices();
    const posture = watchPosture();
    return {
      stream,
      lens,
      hasOtherLens: devices.filter(({ kind }) => kind === 'videoinput').length > 1,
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

/**
 * How the phone is held. The browser turns the camera's picture as it turns the page, which stays
 * upright in the host application however the phone is held.
 */
function watchPosture() {
  let held = 0;
  const note = ({ beta, gamma }: DeviceOrientationEvent) => {
    if (beta !== null && gamma !== null) held = turnedLeft(beta, gamma) ?? held;
  };
  window.addEventListener('deviceorientation', note);
  return {
    turned: () => (held - (screen.orientation?.angle ?? 0) + 360) % 360,
    stop: () => window.removeEventListener('deviceorientation', note),
  };
}

/**
 * Quarter turns to the left, in degrees, from the two angles of the motion sensor. Nothing while
 * the phone lies flat.
 */
export function turnedLeft(beta: number, gamma: number): number | undefined {
  const [forward, sideways] = [beta, gamma].map((degrees) => (degrees * Math.PI) / 180);
  // Where the ground is, as seen on the screen.
  const right = Math.cos(forward ?? 0) * Math.sin(sideways ?? 0);
  const down = Math.sin(forward ?? 0);
  if (Math.hypot(right, down) < 0.5) return undefined;
  if (Math.abs(down) >= Math.abs(right)) return down > 0 ? 0 : 180;
  return right < 0 ? 90 : 270;
}
