/*
 * Draws the plan of a day as two sections, meals and activities, each left out when it has
 * nothing, with an empty state when both are. Activities pass through joinNeighbours before they
 * are counted and drawn.
 */
import { Activities } from '#features/activities/activities.tsx';
import { joinNeighbours } from '#features/activities/records.ts';
import { Dishes } from '#features/meals/dishes.tsx';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import { Picture } from '#ui/pictures/picture.tsx';
import type { TodayPlan } from '../records';
import styles from './plan-sections.module.css';

/** The day's menu and activities. Meals without any dish say nothing. */
export function PlanSections({ plan }: { plan: TodayPlan }) {
  const { ListMeal = [], ListActivity = [] } = plan;
  // It is all or nothing: as soon as one meal lists a dish, every meal is shown, also those
  // without dishes. With breakfast empty and lunch holding one dish, both get a heading; with both
  // empty, the whole section goes.
  const meals = ListMeal.some(({ DishName = [] }) => DishName.length > 0) ? ListMeal : [];
  const activities = joinNeighbours(ListActivity);
  // This has to come after the choice above, since a plan may hold meals and still have nothing to
  // show.
  if (meals.length + activities.length === 0) return <EmptyState />;
  return (
    <div className={styles.plan}>
      {meals.length > 0 && (
        <section>
          <h3>{t('Thực đơn ngày')}</h3>
          {meals.map(({ MealName, DishName = [], MealPictureUrl }, index) => (
            <article key={index} className={styles.meal}>
              <div>
                <h4>{MealName}</h4>
                <Dishes
                  dishes={DishName.filter(Boolean).map((name) => ({ name, ingredient: '' }))}
                />
              </div>
              {MealPictureUrl && <Picture photo={smallPhoto(MealPictureUrl, 240)} />}
            </article>
          ))}
        </section>
      )}
      {activities.length > 0 && (
        <section>
          <h3>{t('Hoạt động ngày')}</h3>
          <Activities activities={activities} />
        </section>
      )}
    </div>
  );
}
