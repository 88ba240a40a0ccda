import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import type { Draft } from '#session/drafts.ts';
import type { CommentCriterion } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import { criteriaToWrite } from '../criteria';
import { DayPlan } from '../day-plan/day-plan';
import { type Occasion, readUncommented } from '../pick-uncommented';
import type { CommentImage, DayComment } from '../records';
import { fetchCommentByDate, readCriteria } from '../requests';
import { type CommentPhoto, saveEditedComment, sendNewComment, type Written } from '../save';
import { templatesFor } from '../templates/templates';
import { CriterionText } from './criterion-text';

/** What differs from the comment that the service has. */
interface Changes {
  /** By the criterion's id; `over` is what the service had then, as far as it was known. */
  texts: Readonly<Record<string, { text: string; over: string }>>;
  addedPhotos: readonly File[];
  /** By their addresses. */
  removedPhotos: readonly CommentImage['ImageUrl'][];
  /** It was sent before, and the answer was no yes. */
  isTried?: true;
}

const NO_CHANGES: Changes = { texts: {}, addedPhotos: [], removedPhotos: [] };

/**
 * The comment on one child, or the same for several, on one day. Other children get another object,
 * so that nothing of one child's comment is ever saved under another.
 */
export class WrittenComment {
  readonly criteria: Loader<string, readonly CommentCriterion[]>;
  /** Nobody waits for it to write; who sends before it has come has it looked up then. */
  readonly found: Loader<string, { comment: DayComment | undefined }>;
  readonly plan: DayPlan;
  readonly #draft: Draft<Changes>;
  readonly #fields = new Map<string, CriterionText>();

  constructor(
    private readonly app: App,
    readonly children: readonly StudentSummary[],
    readonly occasion: Occasion,
    given?: DayComment,
  ) {
    const { classroom, day, kind } = occasion;
    const [child, ...others] = children;
    const who = others.length > 0 ? `several of ${classroom.ClassroomId}` : child?.studentId;
    this.#draft = app.drafts.at(`comment on ${who} of ${formatDate(day)}`);
    this.criteria = new Loader(async (_who, signal) =>
      criteriaToWrite(await readCriteria(app, signal), kind, children.length),
    );
    this.found = new Loader(async (_who, signal) => ({
      comment: given ?? (await this.#lookUp(signal)),
    }));
    const classroomId = child?.classroomId ?? classroom.ClassroomId;
    this.plan = new DayPlan(app, { classroomId, day });
    makeAutoObservable<this, 'app'>(
      this,
      { app: false, children: false, occasion: false, criteria: false, found: false, plan: false },
      { autoBind: true },
    );
    void this.criteria.load('');
    void this.found.load('');
  }

  /** Several have none: they were chosen among those without. */
  async #lookUp(signal?: AbortSignal): Promise<DayComment | undefined> {
    const [child, ...others] = this.children;
    if (!child || others.length > 0) return undefined;
    const { studentId } = child;
    return fetchCommentByDate(this.app.service, { studentId, day: this.occasion.day }, signal);
  }

  /** What the service has; nothing for a new comment. */
  get comment(): DayComment | undefined {
    return this.found.value?.comment;
  }

  private get changes(): Changes {
    return this.#draft.content ?? NO_CHANGES;
  }

  get fields(): readonly CriterionText[] {
    return (this.criteria.value ?? []).map(this.fieldOf);
  }

  private fieldOf(criterion: CommentCriterion): CriterionText {
    const id = criterion.CommentCriteriaId ?? '';
    const known = this.#fields.get(id);
    if (known) return known;
    const place = { read: () => this.textOf(id), write: (text: string) => this.write(id, text) };
    const field = new CriterionText(this.app, criterion, place, templatesFor(this.app, id));
    this.#fields.set(id, field);
    return field;
  }

  private textOf(id: string): string {
    const saved = this.savedText(id);
    const typed = this.changes.texts[id];
    if (!typed) return saved;
    const { text, over } = typed;
    if (over === saved || text.includes(saved)) return text;
    // What a colleague has written meanwhile is not replaced unseen.
    return text.trim() ? `${saved}\n${text}` : saved;
  }

  private savedText(id: string): string {
    const line = this.comment?.lines.find(({ CommentCriteriaId }) => CommentCriteriaId === id);
    return line?.CommentContent ?? '';
  }

  private write(id: string, text: string) {
    const texts = { ...this.changes.texts, [id]: { text, over: this.savedText(id) } };
    this.#draft.content = { ...this.changes, texts };
  }

  private get savedPhotos(): readonly CommentImage[] {
    return this.comment?.images ?? [];
  }

  get photos(): readonly CommentPhoto[] {
    const { addedPhotos, removedPhotos } = this.changes;
    const kept = this.savedPhotos.filter(({ ImageUrl }) => !removedPhotos.includes(ImageUrl));
    return [...kept, ...addedPhotos];
  }

  addPhotos(files: readonly File[]) {
    const { changes } = this;
    this.#draft.content = { ...changes, addedPhotos: [...changes.addedPhotos, ...files] };
  }

  removePhoto(photo: CommentPhoto) {
    const { changes } = this;
    this.#draft.content =
      photo instanceof File
        ? { ...changes, addedPhotos: changes.addedPhotos.filter((added) => added !== photo) }
        : { ...changes, removedPhotos: [...changes.removedPhotos, photo.ImageUrl] };
  }

  private get written(): Written {
    const texts = this.fields.map(({ criterion: { CommentCriteriaId: id = '' } }) => ({
      criterionId: id,
      text: this.textOf(id),
    }));
    return { texts, photos: this.photos };
  }

  get isChanged(): boolean {
    return (
      this.changes.addedPhotos.length > 0 ||
      this.photos.length < this.savedPhotos.length ||
      this.written.texts.some(
        ({ criterionId, text }) => text.trim() !== this.savedText(criterionId).trim(),
      )
    );
  }

  get canSend(): boolean {
    return this.isChanged && this.written.texts.some(({ text }) => text.trim());
  }

  /** Takes along what was written for others, unless something is written here. */
  takeOver(other: WrittenComment) {
    if (this.#draft === other.#draft || this.#draft.content) return;
    this.#draft.content = other.#draft.content;
    other.forget();
  }

  forget() {
    this.#draft.content = undefined;
  }

  async save(isApproved: boolean): Promise<void> {
    const { children, comment, written } = this;
    const { isTried } = this.changes;
    const { service } = this.app;
    const { day } = this.occasion;
    const [child, ...others] = children;
    if (!child) return;
    this.#draft.content = { ...this.changes, isTried: true };

    if (others.length > 0) {
      const left = isTried ? await this.#stillWithout() : children;
      if (left.length > 0) await sendNewComment(service, left, day, written, isApproved);
      return;
    }
    // Of the last attempt maybe only the answer got lost.
    const isKnown = this.found.value && !isTried;
    const now = isKnown ? comment : await this.#lookUp();
    if (!now) return sendNewComment(service, [child], day, written, isApproved);
    if (comment) return saveEditedComment(service, child, day, now, written, isApproved);
    if (holds(now, written)) return;
    // There is one that she doesn't know: she sees both before either is saved.
    await this.found.refresh();
    throw new ServiceError('refused');
  }

  async #stillWithout(): Promise<readonly StudentSummary[]> {
    const without = await readUncommented(this.app, this.occasion);
    const ids = new Set(without.map(({ studentId }) => studentId));
    return this.children.filter(({ studentId }) => ids.has(studentId));
  }
}

function holds({ lines }: DayComment, { texts }: Written): boolean {
  return texts.every(({ criterionId, text }) => {
    const line = lines.find(({ CommentCriteriaId }) => CommentCriteriaId === criterionId);
    return (line?.CommentContent ?? '').trim() === text.trim();
  });
}
