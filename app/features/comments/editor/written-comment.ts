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
import type { DayComment } from '../records';
import { fetchCommentByDate, readCriteria } from '../requests';
import { type CommentPhoto, saveEditedComment, sendNewComment, type Written } from '../save';
import { CriterionTemplates } from '../templates/templates';
import { CriterionText } from './criterion-text';

/** What differs from the comment that the service has. */
interface Changes {
  /** By the criterion's id. */
  texts: Readonly<Record<string, string>>;
  photos?: readonly CommentPhoto[];
  /** It was sent before, and the answer was no yes. */
  isTried?: true;
}

interface Found {
  criteria: readonly CommentCriterion[];
  comment: DayComment | undefined;
}

/**
 * The comment on one child, or the same for several, on one day. Other children get another object,
 * so that nothing of one child's comment is ever saved under another.
 */
export class WrittenComment {
  /** Nothing can be written before it is known what is there. */
  readonly found: Loader<string, Found>;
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
    this.found = new Loader(async (_who, signal) => {
      const [criteria, comment] = await Promise.all([
        readCriteria(app, signal),
        given ?? this.#lookUp(signal),
      ]);
      return { criteria: criteriaToWrite(criteria, kind, children.length), comment };
    });
    const classroomId = child?.classroomId ?? classroom.ClassroomId;
    this.plan = new DayPlan(app, { classroomId, day });
    makeAutoObservable<this, 'app'>(
      this,
      { app: false, children: false, occasion: false, found: false, plan: false },
      { autoBind: true },
    );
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
    return this.#draft.content ?? { texts: {} };
  }

  get fields(): readonly CriterionText[] {
    return (this.found.value?.criteria ?? []).map(this.fieldOf);
  }

  private fieldOf(criterion: CommentCriterion): CriterionText {
    const id = criterion.CommentCriteriaId ?? '';
    const known = this.#fields.get(id);
    if (known) return known;
    const place = { read: () => this.textOf(id), write: (text: string) => this.write(id, text) };
    const templates = new CriterionTemplates(this.app, id);
    const field = new CriterionText(this.app, criterion, place, templates);
    this.#fields.set(id, field);
    return field;
  }

  private textOf(id: string): string {
    return this.changes.texts[id] ?? this.savedText(id);
  }

  private savedText(id: string): string {
    const line = this.comment?.lines.find(({ CommentCriteriaId }) => CommentCriteriaId === id);
    return line?.CommentContent ?? '';
  }

  private write(id: string, text: string) {
    const { changes } = this;
    this.#draft.content = { ...changes, texts: { ...changes.texts, [id]: text } };
  }

  get photos(): readonly CommentPhoto[] {
    return this.changes.photos ?? this.comment?.images ?? [];
  }

  setPhotos(photos: readonly CommentPhoto[]) {
    this.#draft.content = { ...this.changes, photos };
  }

  private get written(): Written {
    const texts = this.fields.map(({ criterion: { CommentCriteriaId: id = '' } }) => ({
      criterionId: id,
      text: this.textOf(id),
    }));
    return { texts, photos: this.photos };
  }

  get isChanged(): boolean {
    const { texts, photos } = this.written;
    const saved = this.comment?.images ?? [];
    return (
      texts.some(({ criterionId, text }) => text.trim() !== this.savedText(criterionId).trim()) ||
      photos.length !== saved.length ||
      photos.some(
        (photo, place) => photo instanceof File || photo.ImageUrl !== saved[place]?.ImageUrl,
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
    const now = isTried ? await this.#lookUp() : comment;
    if (!now) return sendNewComment(service, [child], day, written, isApproved);
    if (comment) return saveEditedComment(service, child, day, now, written, isApproved);
    if (holds(now, written)) return;
    // Somebody else was faster: the user sees both before either is saved.
    this.found.change((found) => ({ ...found, comment: now }));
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
