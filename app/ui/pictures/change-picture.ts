import type { Service } from '#service/service.ts';
import { setPicture } from '#service/uploads.ts';
import type { Task } from '#state/task.ts';
import type { Layers } from '../layers';
import type { Toasts } from '../overlays/toasts';
import { cropPhoto } from './cropper/crop-photo';
import { choosePhotos } from './picker/choose-photos';

interface App {
  layers: Layers;
  service: Service;
  toasts: Toasts;
  task: Task['run'];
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
  const square = await chooseSquare(app.layers);
  if (!square) return undefined;
  const address = await app.task(() => setPicture(app.service, owner, ownerId, square));
  if (address) app.toasts.show('success', 'Cập nhật ảnh thành công!');
  return address;
}

async function chooseSquare(layers: Layers): Promise<File | undefined> {
  const [photo] = await choosePhotos(layers, { max: 1 });
  const square = photo && (await cropPhoto(layers, photo));
  return square === 'another' ? chooseSquare(layers) : square;
}
