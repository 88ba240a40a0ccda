import { afterEach, expect, test, vi } from 'vitest';
import { turnedLeft, watchPosture } from './posture';

afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['upright', 90, 0, 0],
  ['upright, aimed at a small child', 55, 5, 0],
  ['upright, the sideways angle tipping over', 89, 85, 0],
  ['on its left side', 0, -90, 90],
  ['on its right side', 5, 80, 270],
  ['upside down', -80, 0, 180],
  ['flat on a table', 3, -4, undefined],
])('a phone held %s', (_, beta, gamma, expected) => {
  expect(turnedLeft(beta, gamma)).toBe(expected);
});

test('a photo is turned only once the sensor has told how the phone is held', () => {
  const sensor = new EventTarget();
  vi.stubGlobal('window', sensor);
  vi.stubGlobal('screen', { orientation: { angle: 90 } });
  const posture = watchPosture();
  expect(posture.turned()).toBe(0);
  sensor.dispatchEvent(Object.assign(new Event('deviceorientation'), { beta: 90, gamma: 0 }));
  expect(posture.turned()).toBe(270);
});
