import { makeAutoObservable } from 'mobx';
import { ServiceError } from '#service/error.ts';
import { AttachmentState } from '#service/uploads.ts';
import { shrinkNewPhotos } from './jpeg/shrink';
import type { Photo } from './photo-address';

interface StoredFile {
  FileId?: string | undefined;
}

interface NewPhoto<Uploaded> {
  file: File;
  /** It has gone up already, in an attempt to save that failed later. */
  stored?: Uploaded | undefined;
}

interface KeptPhotoEdits<Uploaded> {
  added: readonly NewPhoto<Uploaded>[];
  /** What names those that are to go. */
  removed: readonly (string | undefined)[];
}

interface Options<Held, Uploaded> {
  /** Where they are kept; it may outlive the page. */
  draft: { content: KeptPhotoEdits<Uploaded> | undefined };
  /** The photos that the service has, as far as they are known. */
  held: () => readonly Held[];
  addressOf: (photo: Held) => string | undefined;
  upload: (files: File[]) => Promise<Uploaded[]>;
}

/** The photos that were added to a record of the service, or taken away; the others stay as they are. */
export class PhotoEdits<Held extends StoredFile, Uploaded extends StoredFile> {
  constructor(private readonly options: Options<Held, Uploaded>) {
    makeAutoObservable<this, 'options'>(this, { options: false }, { autoBind: true });
  }

  private get edits(): KeptPhotoEdits<Uploaded> {
    return this.options.draft.content ?? { added: [], removed: [] };
  }

  private get kept(): readonly Held[] {
    return this.options.held().filter((photo) => !this.edits.removed.includes(this.keyOf(photo)));
  }

  /** The address may be another one each time that the photo is read. */
  private keyOf(photo: Held): string | undefined {
    return photo.FileId ?? this.options.addressOf(photo);
  }

  /** Without those that an earlier attempt has brought into the record after all. */
  private get added(): readonly NewPhoto<Uploaded>[] {
    const there = new Set(this.options.held().map(({ FileId }) => FileId));
    return this.edits.added.filter(({ stored }) => !stored || !there.has(stored.FileId));
  }

  get all(): readonly (Photo | undefined)[] {
    return [...this.kept.map(this.options.addressOf), ...this.added.map(({ file }) => file)];
  }

  get isChanged(): boolean {
    return this.added.length > 0 || this.kept.length < this.options.held().length;
  }

  add(files: readonly File[]) {
    this.change({ added: [...this.added, ...files.map((file) => ({ file }))] });
  }

  remove(index: number) {
    const { kept, added, edits } = this;
    const old = kept[index];
    if (old) this.change({ removed: [...edits.removed, this.keyOf(old)] });
    else this.change({ added: added.filter((_, at) => at !== index - kept.length) });
  }

  clear() {
    this.options.draft.content = undefined;
  }

  /** Brings the new photos to the file service. */
  async upload() {
    const fresh = this.added.filter(({ stored }) => !stored).map(({ file }) => file);
    if (fresh.length === 0) return;
    const uploads = await this.options.upload(await shrinkNewPhotos(fresh));
    if (uploads.filter(({ FileId }) => FileId).length < fresh.length) {
      throw new ServiceError('unreadable');
    }
    const added = this.added.map((photo) => {
      const index = fresh.indexOf(photo.file);
      return index < 0 ? photo : { ...photo, stored: uploads[index] };
    });
    this.change({ added });
  }

  /** As they go into the record: the new ones that have gone up, and what becomes of the others. */
  get files(): { added: Uploaded[]; held: (Held & { State: number })[] } {
    const { kept: left, removed } = AttachmentState;
    return {
      added: this.added.flatMap(({ stored }) => stored ?? []),
      held: this.options
        .held()
        .map((photo) => ({ ...photo, State: this.kept.includes(photo) ? left : removed })),
    };
  }

  private change(edits: Partial<KeptPhotoEdits<Uploaded>>) {
    this.options.draft.content = { ...this.edits, ...edits };
  }
}
