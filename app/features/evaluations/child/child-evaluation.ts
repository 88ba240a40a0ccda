import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import { AttachmentState } from '#service/uploads.ts';
import type { Draft } from '#session/drafts.ts';
import { Loader } from '#state/loader.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { shrinkNewPhotos } from '#ui/pictures/jpeg/shrink.ts';
import type { Photo } from '#ui/pictures/photo-address.ts';
import type {
  Evaluation,
  EvaluationCriterionResult,
  EvaluationDetail,
  EvaluationLevel,
  EvaluationResultAttachment,
  StudentEvaluation,
} from '../records';
import { fetchChildEvaluation, saveEvaluationResult, uploadEvaluationPhotos } from '../requests';

interface NewPhoto {
  file: File;
  /** It has gone up already, in an attempt to save that failed later. */
  stored?: EvaluationResultAttachment;
}

/** What the teacher has changed; all else stays as the service has it. */
interface Changes {
  /** By criterion. */
  levels: Readonly<Record<string, EvaluationLevel>>;
  comment?: string;
  /** The addresses of photos that are to go. */
  removed: readonly (string | undefined)[];
  added: readonly NewPhoto[];
}

const NOTHING: Changes = { levels: {}, removed: [], added: [] };
const NO_LEVEL: EvaluationLevel = {};

interface CriteriaGroup {
  group: EvaluationCriterionResult;
  criteria: readonly EvaluationCriterionResult[];
}

/**
 * What one child has got in one period, with what the teacher has entered since. Entries outlive the
 * page until they are saved or given up.
 */
export class ChildEvaluation {
  readonly saved: Loader<string, EvaluationDetail>;
  readonly #draft: Draft<Changes>;
  /** Only the answer to the last attempt may have been lost. */
  #isUnsure = false;

  constructor(
    private readonly app: App,
    private readonly period: Evaluation,
    readonly child: StudentEvaluation,
    private readonly hasPhotos: boolean,
  ) {
    this.saved = new Loader((studentId, signal) =>
      fetchChildEvaluation(app.service, period, studentId, signal),
    );
    this.#draft = app.drafts.at(`evaluation ${period.evaluationId} of ${child.studentId}`);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  read() {
    if (!this.saved.loading) void this.saved.load(this.child.studentId);
  }

  private get changes(): Changes {
    return this.#draft.content ?? NOTHING;
  }

  private change(changes: Partial<Changes>) {
    this.#draft.content = { ...this.changes, ...changes };
  }

  /** Every criterion and group in the order of the service, with the levels as they are to be. */
  get criteria(): readonly EvaluationCriterionResult[] {
    const { levels } = this.changes;
    return (this.saved.value?.criteria ?? []).map((one) => {
      const level = levels[idOf(one)];
      return level ? withLevel(one, level) : one;
    });
  }

  /** A criterion without its group doesn't show. */
  get groups(): readonly CriteriaGroup[] {
    const groups = this.criteria.filter(({ IsParent }) => IsParent);
    return groups.toSorted(byOrder).map((group) => ({
      group,
      criteria: this.criteria.filter(
        ({ ParentId }) => ParentId && ParentId.toLowerCase() === idOf(group).toLowerCase(),
      ),
    }));
  }

  get hasCriteria(): boolean {
    return this.criteria.some(({ IsParent }) => IsParent === false);
  }

  get hasLevel(): boolean {
    return this.criteria.some(({ EvaluationLevelName }) => EvaluationLevelName);
  }

  get levels(): readonly EvaluationLevel[] {
    return this.saved.value?.levels ?? [];
  }

  /** The place of the criterion's level in the scale; 0 for none. */
  starsOf({ LevelSortOrder }: EvaluationCriterionResult): number {
    return 1 + this.levels.findIndex(({ SortOrder = 0 }) => SortOrder === LevelSortOrder);
  }

  /** Gives these criteria the level of so many stars. */
  rate(criteria: readonly EvaluationCriterionResult[], stars: number) {
    const level = this.levels[stars - 1] ?? NO_LEVEL;
    const changed = Object.fromEntries(criteria.map((one) => [idOf(one), level]));
    this.change({ levels: { ...this.changes.levels, ...changed } });
  }

  get comment(): string {
    return this.changes.comment ?? this.saved.value?.comment ?? '';
  }

  write(comment: string) {
    this.change({ comment });
  }

  private get kept(): readonly EvaluationResultAttachment[] {
    const { removed } = this.changes;
    const attachments = this.saved.value?.attachments ?? [];
    return attachments.filter(({ AttachmentUrl }) => !removed.includes(AttachmentUrl));
  }

  /** Without those that an earlier attempt has brought to the service after all. */
  private get added(): readonly NewPhoto[] {
    const there = new Set(this.saved.value?.attachments.map(({ FileId }) => FileId));
    return this.changes.added.filter(({ stored }) => !stored || !there.has(stored.FileId));
  }

  get photos(): readonly (Photo | undefined)[] {
    return [
      ...this.kept.map(({ AttachmentUrl }) => AttachmentUrl),
      ...this.added.map(({ file }) => file),
    ];
  }

  addPhotos(files: readonly File[]) {
    this.change({ added: [...this.added, ...files.map((file) => ({ file }))] });
  }

  removePhoto(place: number) {
    const { kept, added, changes } = this;
    const old = kept[place];
    if (old) this.change({ removed: [...changes.removed, old.AttachmentUrl] });
    else this.change({ added: added.toSpliced(place - kept.length, 1) });
  }

  get isChanged(): boolean {
    const { value } = this.saved;
    if (!value) return false;
    return (
      textOf(this.comment) !== textOf(value.comment) ||
      this.added.length > 0 ||
      this.kept.length < value.attachments.length ||
      this.criteria.some(
        (one, place) => (one.LevelSortOrder ?? 0) !== (value.criteria[place]?.LevelSortOrder ?? 0),
      )
    );
  }

  discard() {
    this.#draft.content = undefined;
  }

  /** True when the service has it all. Else everything stays as it was entered. */
  async save(): Promise<boolean> {
    if (!this.saved.value) return false;
    const { comment } = this;
    const write = async () => {
      if (this.#isUnsure) await this.readAgain();
      this.#isUnsure = true;
      const { criteria } = this;
      const reply = await saveEvaluationResult(this.app.service, this.period, {
        studentId: this.child.studentId,
        criteria,
        comment: textOf(comment),
        attachments: this.hasPhotos ? await this.storePhotos() : undefined,
      });
      this.#isUnsure = false;
      return {
        ...reply,
        criteria: reply.criteria.length > 0 ? reply.criteria : criteria,
        comment: reply.comment || textOf(comment),
      };
    };
    const saved = await this.app.task(write, { changes: ['evaluations'] });
    if (!saved) return false;
    const typedOn = this.comment === comment ? undefined : { ...NOTHING, comment: this.comment };
    this.saved.change(({ levels }) => ({
      ...saved,
      levels: saved.levels.length > 0 ? saved.levels : levels,
    }));
    this.#draft.content = typedOn;
    this.tellSaved();
    return true;
  }

  private tellSaved() {
    const { isSent } = this.period;
    const key = isSent ? 'title_sent_student_assessment_success' : 'title_save_assessment_success';
    const fullName = formatNameWithDetail(this.child.fullName, this.child.nickName);
    this.app.toasts.show('success', t(key, { fullName }));
  }

  private async readAgain() {
    await this.saved.load(this.child.studentId);
    if (this.saved.failed) throw new ServiceError('unreachable');
  }

  /** Brings the new photos to the service, and says of the others what becomes of them. */
  private async storePhotos(): Promise<EvaluationResultAttachment[]> {
    const fresh = this.added.filter(({ stored }) => !stored).map(({ file }) => file);
    if (fresh.length > 0) {
      const uploads = await uploadEvaluationPhotos(this.app.service, await shrinkNewPhotos(fresh));
      if (uploads.filter(({ FileId }) => FileId).length < fresh.length) {
        throw new ServiceError('unreadable');
      }
      const added = this.added.map((photo) => {
        const stored = photo.stored ?? uploads[fresh.indexOf(photo.file)];
        return { ...photo, ...(stored && { stored }) };
      });
      this.change({ added });
    }
    const { kept } = this;
    const old = this.saved.value?.attachments ?? [];
    return [
      ...this.added.flatMap(({ stored }) => stored ?? []),
      ...old.map((one) => ({
        ...one,
        State: kept.includes(one) ? AttachmentState.kept : AttachmentState.removed,
      })),
    ];
  }
}

function idOf({ EvaluationCriteriaId = '' }: EvaluationCriterionResult): string {
  return EvaluationCriteriaId;
}

export function byOrder(a: EvaluationCriterionResult, b: EvaluationCriterionResult): number {
  return (a.CriteriaSortOrder ?? 0) - (b.CriteriaSortOrder ?? 0);
}

/** Place, name and id of a level always go together. */
function withLevel(
  criterion: EvaluationCriterionResult,
  { SortOrder = 0, ...level }: EvaluationLevel,
): EvaluationCriterionResult {
  const { EvaluationLevelId, EvaluationLevelName, ...rest } = criterion;
  return { ...rest, ...level, LevelSortOrder: SortOrder };
}

/** Blanks alone are no comment. */
function textOf(comment: string): string {
  return comment.trim() ? comment : '';
}
