import { makeAutoObservable } from 'mobx';
import type { EvaluationCriterionResult } from '../records';
import type { ChildEvaluation } from './child-evaluation';

type Criteria = readonly EvaluationCriterionResult[];

/** Gives one level to all ticked criteria of a child. */
export class QuickEvaluation {
  isOn = false;
  /** It stays from child to child; 0 takes levels away. Until it is chosen, levels stay as they are. */
  stars: number | undefined = undefined;
  private ticked: ReadonlySet<string | undefined> = new Set();

  constructor(private readonly evaluation: () => ChildEvaluation | undefined) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  toggle() {
    this.isOn = !this.isOn;
  }

  /** Every criterion that shows. */
  get all(): Criteria {
    return this.evaluation()?.groups.flatMap(({ criteria }) => criteria) ?? [];
  }

  isTicked(criteria: Criteria): boolean {
    return criteria.every(({ EvaluationCriteriaId }) => this.ticked.has(EvaluationCriteriaId));
  }

  tick(criteria: Criteria, isTicked: boolean) {
    const ticked = new Set(this.ticked);
    for (const { EvaluationCriteriaId } of criteria) {
      if (isTicked) ticked.add(EvaluationCriteriaId);
      else ticked.delete(EvaluationCriteriaId);
    }
    this.ticked = ticked;
  }

  tickAll(isTicked: boolean) {
    this.tick(this.all, isTicked);
    if (isTicked && this.stars) this.apply();
  }

  choose(stars: number) {
    this.stars = stars;
    this.apply();
  }

  get hasSelection(): boolean {
    return this.all.some((one) => one.EvaluationLevelName || this.isTicked([one]));
  }

  /** Also those that were ticked after the level was chosen. */
  apply() {
    const ticked = this.all.filter((one) => this.isTicked([one]));
    if (this.stars !== undefined && ticked.length > 0) this.evaluation()?.rate(ticked, this.stars);
  }

  /** Another child begins without ticks. */
  untick() {
    this.ticked = new Set();
  }
}
