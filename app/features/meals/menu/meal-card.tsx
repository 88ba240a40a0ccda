/*
 * Draws one meal of a day as a timeline row: title, description if there is one, dishes and, once
 * the meal has an id, its photos and the counts of who ate. The photos that the service has come
 * first and the unsent files follow, so an index handed back by the strip runs through both lists.
 * `MealPhotos` subtracts `meal.photos.length` from it to find an unsent file, so the two lists
 * must keep this order.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { AttachedPhotos } from '#ui/pictures/attached-photos.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import { TimelineRow } from '#ui/rows/timeline-row.tsx';
import { Dishes } from '../dishes';
import { UnsentPhotos } from '../photos/unsent-photos';
import { type DayMeal, mealTitle } from '../records';
import type { DayMenu } from './day-menu';
import styles from './meal-card.module.css';

interface MealProps {
  menu: DayMenu;
  meal: DayMeal;
}

/** A meal with its photos and who ate; a tap beside the photos opens its roll. */
export const MealCard = observer(({ menu, meal }: MealProps) => {
  // The strip gets `most` as its limit, and `add` counts again: with 5 allowed, 3 on the menu and
  // 1 unsent, one more may be chosen.
  const { photos, area } = menu;
  // A meal that came without an id has '' there, which hides photos and roll alike: drafts and
  // requests are keyed by that id.
  return (
    <TimelineRow title={mealTitle(meal)}>
      <div className={styles.meal}>
        {meal.description && <p className={styles.description}>{meal.description}</p>}
        <Dishes dishes={meal.dishes} />
        {meal.mealId && (
          <>
            <div className={styles.photos}>
              <AttachedPhotos
                of={mealTitle(meal)}
                photos={[
                  ...meal.photos.map(({ address }) => smallPhoto(address, 384)),
                  ...photos.unsentOf(meal),
                ]}
                max={area.photos.most}
                onAdd={() => photos.add(meal)}
                onRemove={(index) => photos.remove(meal, index)}
                onOpen={(index) => photos.view(meal, index)}
              />
              <UnsentPhotos photos={photos} meal={meal} />
            </div>
            <button type="button" className={styles.roll} onClick={() => menu.openRoll(meal)}>
              <span className={styles.counts}>
                <span>
                  <Icon name="ic_tick_square" size={16} />
                  {t('eat')} <b data-tone="present">{meal.eaten}</b>
                </span>
                <span>
                  <Icon name="Ic_close_square" size={16} />
                  {t('don_t_eat')} <b data-tone="no-leave">{meal.notEaten}</b>
                </span>
              </span>
              <span className={styles.mark}>
                <Icon name="ic_tick_sqare_qlcs" size={20} />
                {t('Chấm ăn')}
              </span>
            </button>
          </>
        )}
      </div>
    </TimelineRow>
  );
});
