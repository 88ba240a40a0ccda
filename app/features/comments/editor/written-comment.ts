import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { Edits, type KeptEdits } from '#service/edits.ts';
import { Overtaken } from '#service/error.ts';
import type { Draft } from '#session/drafts.ts';
import type { CommentCriterion } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import { PhotoEdits } from '#ui/pictures/photo-edits.ts';
import { criteriaToWrite } from '../criteria';
import type { Occasion } from '../pick-uncommented';
import { type CommentImage, CommentStatus, type DayComment, lineOf } from '../records';
import type { Sent } from '../routes';
import {
  addComment,
  type CommentAttachment,
  changeComment,
  findComment,
  isSentAtOnce,
  uploadCommentPhotos,
  type Written,
} from '../save';
import { templatesFor } from '../templates/templates';
import { CriterionText } from './criterion-text';
import { type Found, lookUp } from './look-up';

/**
 * The comment on one child, or the same for several, on one day. Other children get another object,
 * so that nothing of one child's comment is ever saved under another.
 */
export class WrittenComment {
  /** Nobody waits for it to write; it is read again before anything is sent. */
  readonly found: Loader<string, Found>;
  readonly photos: PhotoEdits<CommentImage, CommentAttachment>;
  readonly #draft: Draft<KeptEdits>;
  readonly #edits: Edits<Readonly<Record<string, string>>>;
  readonly #fields = new Map<string, CriterionText>();
  /** To whom it was sent last. The answer may have been lost. */
  #sentTo: readonly StudentSummary[];

  constructor(
    private readonly app: App,
    readonly children: readonly StudentSummary[],
    readonly occasion: Occasion,
    private readonly allCriteria: Loader<string, readonly CommentCriterion[]>,
    given?: DayComment,
  ) {
    const { day, kind } = occasion;
    const ids = children.map(({ studentId }) => studentId).toSorted();
    const place = `comment ${kind} on ${ids} of ${formatDate(day)}`;
    this.#draft = app.drafts.at(place);
    this.#edits = new Edits(this.#draft, () => this.savedTexts);
    this.#sentTo = children;
    this.found = new Loader((_who, signal) => lookUp(app, children, occasion, signal));
    // Several were chosen among those without a comment.
    if (given || children.length > 1) this.found.value = { comment: given, receivers: children };
    this.photos = new PhotoEdits({
      draft: app.drafts.at(`photos of ${place}`),
      held: () => this.comment?.images ?? [],
      addressOf: ({ ImageUrl }) => ImageUrl,
      upload: (files) => uploadCommentPhotos(app.service, files),
    });
    makeAutoObservable(this, { photos: false }, { autoBind: true, deep: false });
    void this.found.load('');
  }

  /** What the service has; nothing for a new comment. */
  get comment(): DayComment | undefined {
    return this.found.value?.comment;
  }

  get leftOut(): readonly StudentSummary[] {
    const { receivers = this.children } = this.found.value ?? {};
    return this.children.filter((child) => !receivers.includes(child));
  }

  private get criteria(): readonly CommentCriterion[] {
    return criteriaToWrite(this.allCriteria.value ?? [], this.occasion.kind, this.children.length);
  }

  get fields(): readonly CriterionText[] {
    return this.criteria.map(this.fieldOf);
  }

  private fieldOf(criterion: CommentCriterion): CriterionText {
    const id = idOf(criterion);
    const known = this.#fields.get(id);
    if (known) return known;
    const place = {
      // The cursor's place counts a line break as one letter, however the service ends its lines.
      read: () => this.textOf(id).replaceAll('\r\n', '\n'),
      write: (text: string) => this.write(id, text),
    };
    const field = new CriterionText(this.app, criterion, place, templatesFor(this.app, id));
    this.#fields.set(id, field);
    return field;
  }

  private get savedTexts(): Readonly<Record<string, string>> {
    const { comment, criteria } = this;
    const textOf = (id: string) => (comment && lineOf(comment, id)?.CommentContent) ?? '';
    return Object.fromEntries(criteria.map(idOf).map((id) => [id, textOf(id)]));
  }

  private textOf(id: string): string {
    return this.#edits.get(id) ?? '';
  }

  private write(id: string, text: string) {
    // Blanks alone are no text.
    this.#edits.set(id, text.trim() && text);
  }

  get isChanged(): boolean {
    return this.#edits.changed.length > 0 || this.photos.isChanged;
  }

  get canSend(): boolean {
    return this.isChanged && this.fields.some(({ text }) => text);
  }

  /** What was just written for others goes along, as far as it can be written here. */
  takeOver(other: WrittenComment) {
    if (this.#draft === other.#draft) return;
    for (const id of this.criteria.map(idOf)) {
      const text = other.textOf(id);
      if (text) this.write(id, text);
      other.#edits.drop(id);
    }
    this.photos.add(other.photos.all.filter((photo) => photo instanceof File));
    other.photos.clear();
  }

  forget() {
    this.#edits.clear();
    this.photos.clear();
  }

  /** Tells whom it has reached. Nothing is sent where somebody else was faster. */
  async save(): Promise<Sent> {
    // What is read before the photos go up is old when they are there.
    await this.photos.upload();
    const sent = await this.#edits.save(this.found.latest, this.send);
    this.photos.clear();
    return sent;
  }

  private async send(): Promise<Sent> {
    const { app, comment, written } = this;
    const [child] = this.children;
    if (comment && child) await changeComment(app.service, child, comment, written);
    else await this.add(written);
    const { commented, waitingApproval } = CommentStatus;
    return { children: this.#sentTo, status: written.isApproved ? commented : waitingApproval };
  }

  private get written(): Written {
    const { app, comment, criteria, occasion, photos } = this;
    const { held, added } = photos.files;
    return {
      day: occasion.day,
      isApproved: isSentAtOnce(app.session, comment),
      texts: criteria.map(idOf).map((id) => ({ criterionId: id, text: this.textOf(id) })),
      attachments: [...held.map(({ ImageUrl, ...file }) => file), ...added],
    };
  }

  private async add(written: Written) {
    const { service } = this.app;
    const { receivers = [] } = this.found.value ?? {};
    const content = [...written.texts.map(({ text }) => text), ...this.photos.all];
    const send = ({ name }: Entry) => {
      if (receivers.length === 0) throw new Overtaken();
      this.#sentTo = receivers;
      return addComment(service, receivers, written, name);
    };
    await this.#draft.attempt.add(content, send, () => findComment(service, this.#sentTo, written));
  }
}

function idOf({ CommentCriteriaId = '' }: CommentCriterion): string {
  return CommentCriteriaId;
}
