import { browserPhotos } from '#platform/photos.ts';
import { t } from '#text/translate.ts';
import type { Layers } from '../layers';
import { chooseOption } from '../overlays/choose-option';
import type { Cover } from '../overlays/cover';
import type { Toasts } from '../overlays/toasts';
import { shrinkPhoto } from './jpeg/shrink';

export type PhotoSource = 'library' | 'camera';

interface App {
  layers: Layers;
  toasts: Toasts;
  cover: Cover;
}

/**
 * Lets the user choose photos from the device, or take one; none when she leaves. They come in the
 * order of choosing and small enough to be uploaded. Without a source she is asked for it.
 */
export async function choosePhotos(
  app: App,
  { max = 1, from }: { max?: number; from?: PhotoSource | undefined } = {},
): Promise<File[]> {
  const source = from ?? (await choosePhotoSource(app.layers));
  if (!source) return [];
  // The system's picker may open only right after the tap that asked for it.
  const chosen = await (source === 'camera'
    ? browserPhotos.take()
    : browserPhotos.choose({ several: max > 1 }));
  if (chosen.length > max) app.toasts.show('warning', `Chỉ được chọn tối đa ${max} ảnh`);
  const uncover = app.cover.show();
  const photos: File[] = [];
  // One after the other: a cheap phone has no memory for two camera photos.
  for (const file of chosen.slice(0, max)) {
    try {
      photos.push(await shrinkPhoto(file));
    } catch (error) {
      console.debug(error);
      app.toasts.show('error', 'Ảnh này không đọc được, cô vui lòng chọn ảnh khác');
    }
  }
  uncover();
  if (photos.length > 0) app.layers.noteEntry();
  return photos;
}

export function choosePhotoSource(layers: Layers): Promise<PhotoSource | undefined> {
  return chooseOption<PhotoSource>(layers, {
    options: [
      { value: 'camera', label: t('Chụp ảnh'), icon: 'ic_camera' },
      { value: 'library', label: t('Tải lên từ điện thoại'), icon: 'ic_upload' },
    ],
  });
}

/** Adds to the few photos that a text field holds; gives the new ones. */
export async function attachPhotos(
  app: App,
  { held, max, from }: { held: number; max: number; from?: PhotoSource },
): Promise<File[]> {
  if (held < max) return choosePhotos(app, { max: max - held, from });
  app.toasts.show('warning', `Chỉ thêm được tối đa ${max} ảnh`);
  return [];
}
