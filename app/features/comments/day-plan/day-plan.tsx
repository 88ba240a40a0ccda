/*
 * Opens a tall sheet with the plan of one class on one day, drawn from a loader that lives as long
 * as the DayPlan, so every call of show shares it.
 */
import type { App } from '#app.ts';
import { isToday } from '#shell/today.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { TodayPlan } from '../records';
import { type ClassDay, fetchTodayPlan } from '../requests';
import { PlanSections } from './plan-sections';

/** What a class eats and does on a day, to look at while writing. Read once for each. */
export class DayPlan {
  readonly #plan: Loader<ClassDay, TodayPlan>;

  constructor(private readonly app: App) {
    this.#plan = new Loader((which, signal) => fetchTodayPlan(app.service, which, signal));
  }

  show(of: ClassDay): Promise<void> {
    const plan = this.#plan;
    // Not awaited, so that the sheet opens at once and LoadState follows the loading inside it.
    // The promise returned is the sheet's, not that of the request.
    void plan.need(of);
    const title = isToday(of.day)
      ? t('Hoạt động hôm nay')
      : `${t('Hoạt động')} ${formatDate(of.day)}`;
    return openSheet<void>(this.app.layers, { title, tall: true }, () => (
      <LoadState of={plan}>{(value) => <PlanSections plan={value} />}</LoadState>
    ));
  }
}
