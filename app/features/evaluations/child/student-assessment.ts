/*
 * Steps through the children of one period, holding a ChildEvaluation for the child shown and one
 * quick evaluation that follows whoever that is. Both arrows pass through settle, which saves or
 * asks depending on the look, and the step is taken only when it answers true. Closing the page
 * runs through the same saving and asking. start must run first, since it opens the chosen child.
 */
import { makeAutoObservable, observable } from 'mobx';
import type { App } from '#app.ts';
import { Steps } from '#state/steps.ts';
import { t } from '#text/translate.ts';
import { ask } from '#ui/overlays/confirm.tsx';
import { choosePhotos } from '#ui/pictures/choose-photos.ts';
import { type EvaluationLook, type Look, looks } from '../looks';
import type { Evaluation, EvaluationLevel, StudentEvaluation } from '../records';
import { ChildEvaluation } from './child-evaluation';
import { QuickEvaluation } from './quick-evaluation';

export interface StudentAssessmentArgs {
  evaluation: Evaluation;
  /** Through whom the page steps. */
  children: readonly StudentEvaluation[];
  student: StudentEvaluation;
}

/** The children of a class are evaluated one after the other. */
export class StudentAssessment {
  readonly look: EvaluationLook;
  readonly steps: Steps<StudentEvaluation, ChildEvaluation>;
  /**
   * The closure is read later, so it may refer to steps, which the constructor sets only after
   * this initializer has run.
   */
  readonly quick = new QuickEvaluation(() => this.current);

  constructor(
    readonly app: App,
    look: Look,
    readonly args: StudentAssessmentArgs,
  ) {
    this.look = looks[look];
    const hasPhotos = this.look.maxPhotos > 0;
    // One box is handed to each child evaluation, so levels put there by one are there for the
    // others.
    const scale = observable.box<readonly EvaluationLevel[]>([], { deep: false });
    this.steps = new Steps(
      args.children,
      (child) => new ChildEvaluation(app, args.evaluation, child, hasPhotos, scale),
    );
    // Comes last because MobX makes observable only the fields that already exist.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.steps.open(this.args.student);
  }

  get current(): ChildEvaluation | undefined {
    return this.steps.current;
  }

  get hasPrevious() {
    return this.look.arrowsWrap || !this.steps.isFirst;
  }

  get hasNext() {
    return this.look.arrowsWrap || !this.steps.isLast;
  }

  async next() {
    if (await this.settle()) this.turn(this.steps.next);
  }

  async previous() {
    if (await this.settle()) this.turn(this.steps.previous);
  }

  private turn(to: () => void) {
    this.quick.untick();
    to();
  }

  /** Before another child shows: true when nothing of this one is left to save. */
  private async settle(): Promise<boolean> {
    if (this.look.onMove === 'ask') return this.askToLeave();
    // Ticks still waiting are applied first, so that isChanged below takes them into account.
    if (this.quick.isOn) this.quick.apply();
    return !this.current?.isChanged || this.current.save();
  }

  async mayClose(): Promise<boolean> {
    const { quick } = this;
    // If this save fails, the question below still lets her discard the entries and leave.
    if (quick.isOn && quick.hasSelection && (await this.settle())) return true;
    return this.askToLeave();
  }

  private async askToLeave(): Promise<boolean> {
    const { current } = this;
    if (!current?.isChanged) return true;
    const answers = { no: t('Hủy'), yes: t('Lưu') };
    const isToSave = await ask(this.app.layers, { ...this.look.leaving(), ...answers });
    // Closing the question without an answer keeps her on the page with her entries.
    if (isToSave === undefined) return false;
    if (!isToSave) {
      current.discard();
      return true;
    }
    // Without a connection she can still choose to leave.
    return (await current.save()) || this.askToLeave();
  }

  async saveAndGoOn() {
    const { app, current, look } = this;
    app.analytics.log('Nuôi dạy trẻ', 'Đánh giá', 'Thêm đánh giá');
    if (!current) return;
    if (look.needsLevel && !current.hasLevel)
      return this.warn('Vui lòng chọn mức đánh giá cho trẻ');
    if (await current.save()) await this.next();
  }

  /** The button of the quick evaluation. */
  async saveQuickly() {
    const { current, quick } = this;
    if (!quick.hasSelection) {
      return this.warn('Vui lòng tích chọn các tiêu chí muốn đánh giá nhanh');
    }
    quick.apply();
    // Read after apply: zero stars can leave a child without a level on purpose, and that change
    // is to be saved, not warned about.
    const takesLevelsAway = quick.stars === 0 && current?.isChanged;
    if (!current?.hasLevel && !takesLevelsAway) {
      return this.warn('Vui lòng chọn mức đánh giá cho trẻ');
    }
    await this.settle();
  }

  private warn(text: string) {
    this.app.toasts.show('warning', text);
  }

  async addPhotos() {
    const { app, current, look } = this;
    if (!current) return;
    // With a limit of 10 and 7 photos present, 3 more can be chosen. The child is held from before
    // the wait, so the photos go to the one they were chosen for.
    const photos = await choosePhotos(app, {
      max: look.maxPhotos - current.photos.all.length,
    });
    if (photos.length === 0) return;
    app.analytics.log('Nuôi dạy trẻ', 'Đánh giá', 'Thêm ảnh', photos.length);
    current.photos.add(photos);
  }
}
