// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { browserCamera, CameraError } from '#platform/camera.ts';
import { Layers } from '#ui/layers.ts';
import { CameraSession } from './camera-session';

test('a sheet that closes after its page turns no camera on', async () => {
  // The reason "failed" opens neither sheet nor dialog, so `start` ends without anyone having to
  // close something.
  const open = vi.spyOn(browserCamera, 'open').mockRejectedValue(new CameraError('failed'));
  const camera = new CameraSession(new Layers());
  await camera.start();
  camera.dispose();
  // This is the late sheet: `dispose` has ended the use of the camera, so `resume` returns at once
  // and the count stays at one.
  await camera.resume();
  expect(open).toHaveBeenCalledTimes(1);
  await camera.start();
  expect(open).toHaveBeenCalledTimes(2);
});

test('a photo that is given up late leaves alone what was typed on a page that covers it by then', async () => {
  vi.stubGlobal('Worker', EventTarget);
  vi.spyOn(browserCamera, 'open').mockRejectedValue(new CameraError('failed'));
  const layers = new Layers();
  const camera = new CameraSession(layers);
  void layers.show(() => null);
  await camera.start();
  camera.hold(new File([], 'child.jpg'));
  void layers.show(() => null);
  layers.noteEntry();
  await camera.resume();
  // `hold` remembered the first layer, so `resume` clears the entry there and the second keeps its
  // one.
  expect(layers.stack.map(({ unsaved }) => unsaved)).toEqual([0, 1]);
});
