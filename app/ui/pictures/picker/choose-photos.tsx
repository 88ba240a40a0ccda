import type { Layers } from '#ui/layers.ts';
import type { Toasts } from '#ui/overlays/toasts.tsx';
import { PhotoPicker } from './photo-picker';
import { PickerPage } from './picker-page';

type Source = 'library' | 'camera';

/**
 * Lets the user choose photos from the device, or take some; none when she leaves. They come in the
 * order of choosing and small enough to be uploaded.
 */
export async function choosePhotos(layers: Layers, { max }: { max: number }): Promise<File[]> {
  return (await openPicker(layers, max, 'library')) ?? [];
}

export async function takePhoto(layers: Layers): Promise<File | undefined> {
  return (await openPicker(layers, 1, 'camera'))?.[0];
}

/** The library or camera button of a text field that holds a few photos; gives the new ones. */
export async function attachPhotos(
  { layers, toasts }: { layers: Layers; toasts: Toasts },
  source: Source,
  { held, max = 5 }: { held: number; max?: number },
): Promise<File[]> {
  if (held >= max) {
    toasts.show('warning', `Chỉ thêm được tối đa ${max} ảnh`);
    return [];
  }
  return (await openPicker(layers, source === 'camera' ? 1 : max - held, source)) ?? [];
}

function openPicker(layers: Layers, max: number, source: Source): Promise<File[] | undefined> {
  return layers.show<File[]>((layer) => {
    const picker = new PhotoPicker(max, layer.close);
    // The system's picker may open only right after the tap that asked for it.
    if (source === 'library') void picker.openLibrary();
    else void picker.openCamera().then((taken) => taken || layer.close());
    return <PickerPage layer={layer} picker={picker} leave={layers.back} />;
  });
}
