// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { browserCamera, CameraError } from '#platform/camera.ts';
import { Layers } from '#ui/layers.ts';
import { CameraSession } from './camera-session';

test('a sheet that closes after its page turns no camera on', async () => {
  const open = vi.spyOn(browserCamera, 'open').mockRejectedValue(new CameraError('failed'));
  const camera = new CameraSession(new Layers());
  await camera.start();
  camera.dispose();
  await camera.resume();
  expect(open).toHaveBeenCalledTimes(1);
  await camera.start();
  expect(open).toHaveBeenCalledTimes(2);
});
