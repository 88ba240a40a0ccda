import {
  type IObservableValue,
  compareStructural as isSame,
  makeAutoObservable,
  runInAction,
} from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Edits } from '#service/edits.ts';
import { hasFiles } from '#service/uploads.ts';
import { Loader } from '#state/loader.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { PhotoEdits } from '#ui/pictures/photo-edits.ts';
import type {
  Evaluation,
  EvaluationCriterionResult,
  EvaluationDetail,
  EvaluationLevel,
  EvaluationResultAttachment,
  StudentEvaluation,
} from '../records';
import {
  fetchChildEvaluation,
  type Result,
  saveEvaluationResult,
  uploadEvaluationPhotos,
} from '../requests';

/** The comment, and by criterion the place of its level; 0 for none. */
interface Fields {
  comment: string;
  [criterionId: string]: string | number;
}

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
  readonly photos: PhotoEdits<EvaluationResultAttachment, EvaluationResultAttachment>;
  readonly #edits: Edits<Fields>;

  constructor(
    private readonly app: App,
    private readonly period: Evaluation,
    readonly child: StudentEvaluation,
    private readonly hasPhotos: boolean,
    /** That of the period: the reply for a child may lack it. */
    private readonly scale: IObservableValue<readonly EvaluationLevel[]>,
  ) {
    this.saved = new Loader(async (studentId, signal) => {
      const detail = await fetchChildEvaluation(app.service, period, studentId, signal);
      if (detail.levels.length > 0) runInAction(() => scale.set(detail.levels));
      return detail;
    });
    const place = `evaluation ${period.evaluationId} of ${child.studentId}`;
    this.#edits = new Edits(app.drafts.at(place), () => fieldsOf(this.saved.value));
    this.photos = new PhotoEdits({
      draft: app.drafts.at(`photos of ${place}`),
      held: () => this.saved.value?.attachments ?? [],
      addressOf: ({ AttachmentUrl }) => AttachmentUrl,
      upload: (files) => uploadEvaluationPhotos(app.service, files),
    });
    makeAutoObservable(this, { photos: false }, { autoBind: true, deep: false });
  }

  read() {
    if (!this.saved.loading) void this.saved.load(this.child.studentId);
  }

  /** Every criterion and group in the order of the service, with the levels as they are to be. */
  get criteria(): readonly EvaluationCriterionResult[] {
    return (this.saved.value?.criteria ?? []).map((one) => {
      const level = this.#edits.get(idOf(one));
      return level === placeOf(one) ? one : withLevel(one, this.levelAt(level));
    });
  }

  /** What a colleague has given it since, where the user has chosen another level. */
  othersLevelOf(criterion: EvaluationCriterionResult): string | undefined {
    const level = this.#edits.othersOf(idOf(criterion));
    return level === undefined ? undefined : (this.levelAt(level).EvaluationLevelName ?? '');
  }

  private levelAt(place: string | number): EvaluationLevel {
    return this.levels.find(({ SortOrder = 0 }) => SortOrder === place) ?? {};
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
    return this.scale.get();
  }

  /** The place of the criterion's level in the scale; 0 for none. */
  starsOf({ LevelSortOrder }: EvaluationCriterionResult): number {
    return 1 + this.levels.findIndex(({ SortOrder = 0 }) => SortOrder === LevelSortOrder);
  }

  /** Gives these criteria the level of so many stars. */
  rate(criteria: readonly EvaluationCriterionResult[], stars: number) {
    const { SortOrder = 0 } = this.levels[stars - 1] ?? {};
    for (const one of criteria) this.#edits.set(idOf(one), SortOrder);
  }

  get comment(): string {
    return this.#edits.get('comment');
  }

  write(comment: string) {
    // Blanks alone are no comment.
    this.#edits.set('comment', comment.trim() && comment);
  }

  get isChanged(): boolean {
    return !!this.saved.value && (this.#edits.changed.length > 0 || this.photos.isChanged);
  }

  discard() {
    this.#edits.clear();
    this.photos.clear();
  }

  /** True when the service has it all. Else everything stays as it was entered. */
  async save(): Promise<boolean> {
    const { app, saved } = this;
    if (!saved.value) return false;
    const write = async () => {
      // What is read before the photos go up is old when they are there.
      await this.photos.upload();
      await this.#edits.save(saved.latest, this.send);
      return true;
    };
    if (!(await app.task(write, { changes: ['evaluations'] }))) return false;
    this.photos.clear();
    this.tellSaved();
    return true;
  }

  private async send() {
    const { app, period, child, comment, criteria, photos, saved } = this;
    const { added, held } = photos.files;
    const attachments = this.hasPhotos ? [...added, ...held] : undefined;
    const result = { studentId: child.studentId, criteria, comment, attachments };
    const find = async () => {
      const now = await saved.latest();
      const isDone =
        isSame(fieldsOf(withoutGroups(now)), fieldsOf(withoutGroups(result))) &&
        hasFiles(now.attachments, attachments ?? []);
      return isDone ? now : undefined;
    };
    const reply = await surely(() => saveEvaluationResult(app.service, period, result), find);
    saved.change(() => ({
      ...reply,
      criteria: reply.criteria.length > 0 ? reply.criteria : criteria,
      comment: reply.comment || comment,
    }));
  }

  private tellSaved() {
    const { isSent } = this.period;
    const key = isSent ? 'title_sent_student_assessment_success' : 'title_save_assessment_success';
    const fullName = formatNameWithDetail(this.child.fullName, this.child.nickName);
    this.app.toasts.show('success', t(key, { fullName }));
  }
}

function fieldsOf({ comment = '', criteria = [] }: Partial<Result> = {}): Fields {
  return { ...Object.fromEntries(criteria.map((one) => [idOf(one), placeOf(one)])), comment };
}

/** The service need not keep the level that a group was sent with. */
function withoutGroups({ comment, criteria }: Pick<Result, 'comment' | 'criteria'>) {
  return { comment, criteria: criteria.filter(({ IsParent }) => !IsParent) };
}

function placeOf({ LevelSortOrder = 0 }: EvaluationCriterionResult): number {
  return LevelSortOrder;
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
