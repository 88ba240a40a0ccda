import type { Service } from '#service/service.ts';
import { setPicture } from '#service/uploads.ts';
import type { Layers } from '../layers';
import type { Cover } from '../overlays/cover';
import type { Toasts } from '../overlays/toasts';
import { choosePhotos } from './choose-photos';
import { cropPhoto } from './cropper/crop-photo';

interface App {
  layers: Layers;
  cover: Cover;
  service: Service;
  toasts: Toasts;
}

/**
 * Lets the user choose a new picture for a child or for herself and cut it to a square. Gives its
 * address at the service, or nothing when the picture stays as it was.
 */
export async function changePicture(
  app: App,
  owner: 'Students' | 'Employees',
  ownerId: string | undefined,
): Promise<string | undefined> {
  const [photo] = await choosePhotos(app);
  if (!photo) return undefined;
  let address: string | undefined;
  const result = await cropPhoto(app.layers, photo, async (square) => {
    address = await setPicture(app.service, owner, ownerId, square);
  });
  // Saved or not, nothing of it waits on the page.
  app.layers.forgetEntries();
  if (result === 'another') return changePicture(app, owner, ownerId);
  if (address) app.toasts.show('success', 'Cập nhật ảnh thành công!');
  return address;
}
