import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { type OverlayOptions, overlay } from '#ui/overlays/overlay.tsx';
import { CropController } from './crop-controller';

export interface CropperOptions extends OverlayOptions {
  crop: CropController;
}

const openCropper = overlay<CropperOptions>(async () => (await import('./cropper')).Cropper);

/**
 * Cuts a square out of a photo, and stays open until that is saved. Gives "another" when the user
 * wants to choose another photo.
 */
export function cropPhoto(
  layers: Layers,
  photo: File,
  save: (square: File) => Promise<unknown>,
): Promise<'saved' | 'another' | undefined> {
  const crop = new CropController(photo);
  const mayClose = () => !crop.signs.cover.visible;
  return openCropper<'saved' | 'another'>(layers, { crop, mayClose }, (close) => (
    <>
      <Button look="grey" size="large" icon="ic_edit" onClick={() => close('another')}>
        Đổi ảnh
      </Button>
      <Button
        size="large"
        icon="ic_save"
        onClick={async () => {
          if (await crop.save(save)) close('saved');
        }}
      >
        Lưu ảnh đại diện
      </Button>
    </>
  ));
}
