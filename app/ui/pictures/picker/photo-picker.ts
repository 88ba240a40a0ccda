import { makeAutoObservable, observableRef } from 'mobx';
import { browserPhotos } from '#platform/photos.ts';
import { Signs } from '../full-screen/signs';
import { shrinkPhoto } from '../jpeg/shrink';

interface Choice {
  id: number;
  /** Absent while it is being read. */
  photo: File | undefined;
}

/** Collects photos from the device's library and camera until the user is content with them. */
export class PhotoPicker {
  choices: readonly Choice[] = [];
  readonly signs = new Signs();
  #lastId = 0;

  constructor(
    readonly max: number,
    private readonly finish: (photos: File[]) => void,
  ) {
    makeAutoObservable<this, 'finish'>(
      this,
      { choices: observableRef, signs: false, finish: false },
      { autoBind: true },
    );
  }

  get photos(): File[] {
    return this.choices.flatMap(({ photo }) => photo ?? []);
  }

  get isReading(): boolean {
    return this.photos.length < this.choices.length;
  }

  async openLibrary() {
    await this.add(await browserPhotos.choose({ several: this.max > 1 }));
  }

  async openCamera() {
    const photo = await browserPhotos.take();
    if (photo) await this.add([photo]);
    return photo !== undefined;
  }

  /** Those that find no room or can't be read are left out; what was chosen before stays. */
  async add(files: File[]) {
    const room = this.max - this.choices.length;
    if (files.length > room) {
      this.signs.toasts.show('warning', `Chỉ được chọn tối đa ${this.max} ảnh`);
    }
    const added = files.slice(0, room).map((file) => ({ id: ++this.#lastId, file }));
    this.choices = [...this.choices, ...added.map(({ id }) => ({ id, photo: undefined }))];
    // One after the other: a cheap phone has no memory for two camera photos.
    for (const { id, file } of added) await this.read(id, file);
    if (this.max === 1 && this.photos.length === 1) this.confirm();
  }

  remove(id: number) {
    this.choices = this.choices.filter((choice) => choice.id !== id);
  }

  confirm() {
    this.finish(this.photos);
  }

  private complete(id: number, photo: File) {
    this.choices = this.choices.map((choice) => (choice.id === id ? { id, photo } : choice));
  }

  private async read(id: number, file: File) {
    try {
      this.complete(id, await shrinkPhoto(file));
    } catch (error) {
      console.debug(error);
      this.remove(id);
      this.signs.toasts.show('error', 'Ảnh này không đọc được, cô vui lòng chọn ảnh khác');
    }
  }
}
