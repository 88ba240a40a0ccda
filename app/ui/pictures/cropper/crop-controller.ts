import { makeAutoObservable, observableRef } from 'mobx';
import { Signs } from '../full-screen/signs';
import type { Area } from '../jpeg/encode';
import { makeJpeg } from '../jpeg/jpeg';

export class CropController {
  position = { x: 0, y: 0 };
  zoom = 1;
  /** What the frame shows, in the photo's own pixels; absent until the photo is there. */
  area: Area | undefined = undefined;
  readonly signs = new Signs();

  constructor(readonly photo: File) {
    makeAutoObservable(
      this,
      { position: observableRef, area: observableRef, photo: false, signs: false },
      { autoBind: true },
    );
  }

  moveTo(position: { x: number; y: number }) {
    this.position = position;
  }

  zoomTo(zoom: number) {
    this.zoom = zoom;
  }

  frame(area: Area) {
    this.area = area;
  }

  /** Tells whether it is saved; if not, the user has been told. */
  async save(save: (square: File) => Promise<unknown>): Promise<boolean> {
    const { photo, area } = this;
    if (!area) return false;
    const saved = await this.signs.task(async () => {
      await save(await makeJpeg(photo, { quality: 95, area }));
      return true;
    });
    return saved === true;
  }
}
