/** On iPhones the motion sensor is silent until the user has allowed it. */
interface GuardedSensor {
  requestPermission?: () => Promise<unknown>;
}

/**
 * Asks for the motion sensor, in the tap that leads to a camera: it works only within a tap, before
 * anything is awaited. Without the sensor the camera works all the same.
 */
export function askForPosture() {
  const sensor = globalThis.DeviceOrientationEvent as GuardedSensor | undefined;
  sensor?.requestPermission?.().catch(console.debug);
}

/**
 * How the phone is held. The browser turns the camera's picture as it turns the page, which stays
 * upright in the host application however the phone is held.
 */
export function watchPosture() {
  let held: number | undefined;
  const note = ({ beta, gamma }: DeviceOrientationEvent) => {
    if (beta !== null && gamma !== null) held = turnedLeft(beta, gamma) ?? held;
  };
  window.addEventListener('deviceorientation', note);
  return {
    /** Nothing is turned until the sensor has spoken. */
    turned: () => (held === undefined ? 0 : (held - (screen.orientation?.angle ?? 0) + 360) % 360),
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
