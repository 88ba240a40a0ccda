import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { TodayPlan } from '../records';
import { type ClassDay, fetchTodayPlan } from '../requests';
import { PlanSections } from './plan-sections';

/** What a class eats and does on a day, to look at while writing. Read once. */
export class DayPlan {
  readonly #plan: Loader<ClassDay, TodayPlan>;

  constructor(
    private readonly app: App,
    private readonly of: ClassDay,
  ) {
    this.#plan = new Loader((which, signal) => fetchTodayPlan(app.service, which, signal));
  }

  show(): Promise<void> {
    const plan = this.#plan;
    if (!plan.value) void plan.load(this.of);
    return openSheet<void>(this.app.layers, { title: t('Hoạt động hôm nay') }, () => (
      <LoadState of={plan}>{(value) => <PlanSections plan={value} />}</LoadState>
    ));
  }
}
