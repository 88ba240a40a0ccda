/*
 * Holds the state of one class in one period: the loaded detail, the chosen tab and the folded
 * groups, from which the lists and counts are derived. start loads the detail, and sending or
 * recalling writes to the service, adjusts the detail at once and then reads it again. The child
 * page is opened with the children in the order it should step through them.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { readOrLeave } from '#shell/gone.tsx';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { type EvaluationLook, type Look, looks } from '../looks';
import type { ClassEvaluationDetail, Evaluation, StudentEvaluation } from '../records';
import { fetchClassEvaluation, passOnResults } from '../requests';
import { askToSend } from './ask-to-send';
import { childrenOfTab, groupByProgress, hasLevels, type Progress, type Tab } from './progress';

export interface ClassAssessmentArgs {
  evaluation: Evaluation;
  /** It was opened among those of many classes, whose periods have the same names. */
  showsClass?: boolean;
}

/** How far the evaluation of a class has come in one period, and whether its results were sent. */
export class ClassEvaluation {
  readonly detail: Loader<Evaluation, ClassEvaluationDetail>;
  tab: Tab = 'all';
  readonly look: EvaluationLook;
  /**
   * Holds the folded groups, so each group starts open. The set is replaced and not mutated,
   * because deep: false makes MobX watch only the reference.
   */
  private folded: ReadonlySet<Progress> = new Set();

  constructor(
    readonly app: App,
    look: Look,
    readonly args: ClassAssessmentArgs,
    page: Layer<unknown>,
  ) {
    this.look = looks[look];
    // Every load goes through readOrLeave with this page, so a period that is gone is dealt with
    // here and not by each caller.
    this.detail = new Loader((period, signal) => {
      const title = t('Kỳ đánh giá đã bị xóa');
      const reading = fetchClassEvaluation(app.service, period, signal);
      return readOrLeave(reading, { app, page, topic: 'evaluations', title });
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.log('Xem');
    return this.refresh();
  }

  refresh() {
    return this.detail.load(this.evaluation);
  }

  get evaluation(): Evaluation {
    return this.args.evaluation;
  }

  get children(): readonly StudentEvaluation[] {
    return this.detail.value?.children ?? [];
  }

  get isSent(): boolean {
    // Until the detail is loaded, the state the period was opened with stands in.
    return this.detail.value?.isSent ?? this.evaluation.isSent;
  }

  get groups() {
    const { value } = this.detail;
    return (value ? groupByProgress(value) : []).map((group) => ({
      ...group,
      isOpen: !this.folded.has(group.progress),
    }));
  }

  fold(progress: Progress) {
    const folded = new Set(this.folded);
    // delete answers false when the group was not folded, and then it is added: one call folds,
    // the next unfolds.
    if (!folded.delete(progress)) folded.add(progress);
    this.folded = folded;
  }

  select(tab: Tab) {
    this.tab = tab;
  }

  childrenOf(tab: Tab): readonly StudentEvaluation[] {
    const { value } = this.detail;
    return value ? childrenOfTab(value, tab) : [];
  }

  /** Whom the child's page steps through: those who show here, of all the unevaluated ones first. */
  private get row(): readonly StudentEvaluation[] {
    const { look, tab, children } = this;
    // Here folding does not matter: children of folded groups are stepped through too, in the
    // order they came.
    if (look.inGroups) return children;
    if (tab !== 'all') return this.childrenOf(tab);
    return [...this.childrenOf('notEvaluated'), ...this.childrenOf('evaluated')];
  }

  open(student: StudentEvaluation) {
    const { app, look, isSent, row } = this;
    // The period in args keeps the state from when the page was opened, so the current one is laid
    // over it.
    const evaluation = { ...this.evaluation, isSent };
    void app.navigator.open(look.routes.child, { evaluation, children: row, student });
  }

  get canSend(): boolean {
    return !this.look.waitsForResults || this.children.some(hasLevels);
  }

  async send() {
    this.log('Gửi');
    // A child with 2 of 5 criteria does not count as missing; one level is enough.
    const missing = this.children.filter((child) => !hasLevels(child)).length;
    if (await askToSend(this.app.layers, this.look, this.evaluation, missing)) {
      await this.passOn('send');
    }
  }

  async recall() {
    this.log('Thu hồi');
    await this.passOn('recall');
  }

  private async passOn(action: 'send' | 'recall') {
    const { app, evaluation, detail } = this;
    const isSent = action === 'send';
    // A colleague may have been quicker. That the period is gone is told by the refresh after this.
    const find = async () =>
      (await fetchClassEvaluation(app.service, evaluation)).isSent === isSent;
    // When the outcome of the write is unclear, find settles it by checking whether the period
    // already has the wanted state.
    const write = () => surely(() => passOnResults(app.service, evaluation, action), find);
    const isDone = await app.task(write, { changes: ['evaluations'] });
    if (isDone) {
      const evaluationName = detail.value?.evaluationName ?? '';
      const text = t(isSent ? 'send_evaluation_success' : 'recall_success', {
        evaluationName,
      });
      app.toasts.show('success', text);
      const sentAt = isSent ? new Date() : undefined;
      // Shows the new state without waiting for the refresh. A detail that already has it is left
      // alone and keeps its sentAt.
      detail.change((old) => (old.isSent === isSent ? old : { ...old, isSent, sentAt }));
    }
    // Runs after a failure as well, so the page ends on what the service holds.
    await this.refresh();
  }

  private log(action: string) {
    this.app.analytics.log('Nuôi dạy trẻ', 'Đánh giá', action);
  }
}
