import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Entry, surely } from '#service/attempt.ts';
import { Edits, type KeptEdits } from '#service/edits.ts';
import type { Service } from '#service/service.ts';
import { AttachmentState } from '#service/uploads.ts';
import type { Draft } from '#session/drafts.ts';
import { PhotoEdits } from '#ui/pictures/photo-edits.ts';
import type { Attachment, StudentMessageAttachment, Writing } from './records';

/** A text with its pictures, as it goes to the service. */
export interface Written {
  text: string;
  /** Those that are to go, too: their `State` tells. */
  attachments: readonly StudentMessageAttachment[];
  attachmentCount: number;
}

/** A message or an answer that the teacher writes: a new one, or changes over one of hers. */
export class WritingEdits<Held extends Writing> {
  readonly photos: PhotoEdits<Attachment, StudentMessageAttachment>;
  readonly #draft: Draft<KeptEdits>;
  readonly #edits: Edits<{ text: string }>;

  constructor(
    app: App,
    /** Names it among all that is written; what was entered there before is here again. */
    place: string,
    upload: (service: Service, files: File[]) => Promise<StudentMessageAttachment[]>,
    /** As the service has it; nothing while it is new. */
    private readonly held: () => Held | undefined,
  ) {
    this.#draft = app.drafts.at(place);
    this.#edits = new Edits(this.#draft, () => ({ text: held()?.messageContent ?? '' }));
    this.photos = new PhotoEdits({
      draft: app.drafts.at(`photos of ${place}`),
      held: () => held()?.attachments ?? [],
      addressOf: ({ AttachmentUrl }) => AttachmentUrl,
      upload: (files) => upload(app.service, files),
    });
    makeAutoObservable<this, 'held'>(
      this,
      { photos: false, held: false },
      { autoBind: true, deep: false },
    );
  }

  get text(): string {
    return this.#edits.get('text');
  }

  write(text: string) {
    // Blanks alone are no text.
    this.#edits.set('text', text.trim() && text);
  }

  get isChanged(): boolean {
    return this.#edits.changed.length > 0 || this.photos.isChanged;
  }

  clear() {
    this.#edits.clear();
    this.photos.clear();
  }

  /** Sends it as something new, once. `find` looks for it among what the service has. */
  async add(
    send: (written: Written, entry: Entry) => Promise<Held>,
    find: (written: Written, entry: Entry) => Promise<Held | undefined>,
  ): Promise<Held> {
    const content = [this.text, ...this.photos.all];
    await this.photos.upload();
    const { written } = this;
    return this.#draft.attempt.add(
      content,
      (entry) => send(written, entry),
      (entry) => find(written, entry),
    );
  }

  /** Lays it over what the service has now, which `read` brings into `held`. */
  async change(
    read: () => Promise<unknown>,
    send: (written: Written) => Promise<Held>,
  ): Promise<Held> {
    // What is read before the photos go up is old when they are there.
    await this.photos.upload();
    const write = () => send(this.written);
    const find = async () => {
      await read();
      const there = this.held();
      return there?.messageContent === this.text && !this.photos.isChanged ? there : undefined;
    };
    return this.#edits.save(read, () => surely(write, find));
  }

  private get written(): Written {
    const { text, photos } = this;
    const { added, held } = photos.files;
    const attachments = [
      ...held.map(({ file, FileSize, ...old }) => old),
      ...added.map((one) => ({ ...one, State: AttachmentState.added })),
    ];
    return { text, attachments, attachmentCount: photos.all.length };
  }
}
