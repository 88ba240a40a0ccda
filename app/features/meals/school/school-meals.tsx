/*
 * Shows in a sheet how many children ate and did not eat at one meal, class by class and summed
 * up. Opening it creates the state, starts the first load and returns the promise of the sheet;
 * the view then follows the loader and the chosen meal. Choosing another meal sets the field
 * before loading, because the load takes its id from there. If no meal of the day has an id,
 * nothing is requested and an empty state takes the place of the figures.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { ClassBars } from '#ui/figures/class-bars.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { chooseMeal } from '../choose-meal';
import { type ClassroomMealSummary, type DayMeal, mealTitle } from '../records';
import { fetchMealByClass } from '../requests';
import styles from './school-meals.module.css';

/** Who ate at one meal of a day, in all classes. */
export class SchoolMeals {
  /**
   * Loaded by the meal's id alone, since the day stays the same for the life of this object.
   */
  readonly classes: Loader<string, ClassroomMealSummary[]>;

  /**
   * `meal` starts as the first of the day that has an id, and is undefined when none has one. As a
   * parameter property it is assigned before the body runs, so `makeAutoObservable` finds it and
   * observes later choices.
   */
  constructor(
    private readonly app: App,
    readonly day: { date: Date; meals: readonly DayMeal[] },
    public meal = day.meals.find(({ mealId }) => mealId),
  ) {
    const { date } = day;
    this.classes = new Loader((mealId, signal) =>
      fetchMealByClass(app.service, { mealId, date }, signal),
    );
    // `app` is private, so TypeScript accepts its override only when it is named in the type
    // argument.
    makeAutoObservable<this, 'app'>(this, { app: false }, { autoBind: true, deep: false });
  }

  async load(): Promise<void> {
    if (this.meal) await this.classes.load(this.meal.mealId);
  }

  async chooseMeal(): Promise<void> {
    if (!this.meal) return;
    const meal = await chooseMeal(this.app.layers, this.day.meals, this.meal);
    if (!meal) return;
    this.meal = meal;
    await this.load();
  }

  /**
   * A class that lacks a number adds nothing: 12, undefined and 9 give 21. Until the first load
   * has ended, both sums are 0.
   */
  get totals() {
    const all = this.classes.value ?? [];
    return {
      eaten: all.reduce((sum, { TotalStudentEat = 0 }) => sum + TotalStudentEat, 0),
      notEaten: all.reduce((sum, { TotalStudentNotEat = 0 }) => sum + TotalStudentNotEat, 0),
    };
  }
}

export function openSchoolMeals(
  app: App,
  day: { date: Date; meals: readonly DayMeal[] },
): Promise<void> {
  const school = new SchoolMeals(app, { date: day.date, meals: day.meals });
  // Not awaited, so that the sheet opens at once and its figures follow when the loader has them.
  void school.load();
  return openSheet<void>(app.layers, { title: t('Số liệu toàn trường'), tall: true }, () => (
    <SchoolFigures school={school} />
  ));
}

const SchoolFigures = observer(({ school }: { school: SchoolMeals }) => {
  const { meal, classes, totals } = school;
  if (!meal) return <EmptyState picture="ic_menu_empty" title={t('menu_empty')} />;
  return (
    <>
      <div className={styles.meal}>
        <Button look="text" iconAfter="ic_meal_student_arrow_down" onClick={school.chooseMeal}>
          {mealTitle(meal)}
        </Button>
      </div>
      <LoadState of={classes}>
        {(all) => (
          <ClassBars
            legend={[
              { label: `${t('Có ăn')} (${totals.eaten})`, tone: 'present' },
              { label: `${t('Không ăn')} (${totals.notEaten})`, tone: 'no-leave' },
            ]}
            classes={all.map((one) => ({
              id: one.ClassroomId,
              name: one.ClassName,
              photo: one.CoverImage,
              total: one.TotalStudent,
              segments: [
                { count: one.TotalStudentEat, tone: 'present' },
                { count: one.TotalStudentNotEat, tone: 'no-leave' },
              ],
            }))}
            empty={t('Không có dữ liệu')}
          />
        )}
      </LoadState>
    </>
  );
});
