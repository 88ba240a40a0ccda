/*
 * Draws one meal as a list item with a single photo, and turns a tap on the photo into a choice of
 * what to do with it. A file still to be sent is drawn in place of the photo that the service has,
 * for as long as `unsentOf` counts it as missing. The choice is made in `choosePhotoTask`, which
 * hands the work to the menu's `MealPhotos`.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import { Picture } from '#ui/pictures/picture.tsx';
import { Dishes } from '../dishes';
import { UnsentPhotos } from '../photos/unsent-photos';
import { type DayMeal, mealTitle } from '../records';
import type { DayMenu } from './day-menu';
import styles from './meal-row.module.css';

interface MealProps {
  menu: DayMenu;
  meal: DayMeal;
}

/** A meal with its only photo; a tap on that tells what can be done with it. */
export const MealRow = observer(({ menu, meal }: MealProps) => {
  const { photos } = menu;
  // An empty list gives undefined, hence the `?.` where the address is read.
  const [photo] = meal.photos;
  // Where an area allows one photo, `add` starts from an empty list, so a newly chosen file
  // replaces an unsent one instead of queuing behind it.
  const [unsent] = photos.unsentOf(meal);
  return (
    <li className={styles.meal}>
      <button
        type="button"
        className={styles.photo}
        aria-label={`Ảnh: ${mealTitle(meal)}`}
        disabled={!meal.mealId}
        onClick={() => choosePhotoTask(menu, meal)}
      >
        <Picture photo={unsent ?? smallPhoto(photo?.address, 384)} instead="ic_image_template" />
        <Icon name="ic_add_image" size={20} />
      </button>
      <div className={styles.texts}>
        <h2>{mealTitle(meal)}</h2>
        <Dishes dishes={meal.dishes} />
        <UnsentPhotos photos={photos} meal={meal} />
      </div>
    </li>
  );
});

async function choosePhotoTask({ app, photos }: DayMenu, meal: DayMeal): Promise<void> {
  // Counts what the menu has, not unsent files; index 0 below therefore means a photo of the
  // service.
  const hasPhoto = meal.photos.length > 0;
  const change = {
    value: 'add',
    icon: 'ic_meal_change_image',
    label: hasPhoto ? t('change_dish_image') : 'Thêm ảnh',
    description: 'Chọn ngay một bức ảnh mới cho bữa ăn của bé',
  } as const;
  const view = {
    value: 'view',
    icon: 'ic_meal_view_image',
    label: t('view_dish_image'),
    description: 'Xem ảnh bữa ăn đã chụp',
  } as const;
  const remove = {
    value: 'remove',
    icon: 'ic_meal_delete_image',
    label: 'Xóa ảnh',
    description: 'Xóa hình ảnh món ăn hiện tại',
    final: true,
  } as const;
  const task = await chooseOption(app.layers, {
    options: hasPhoto ? [view, change, remove] : [change],
  });
  // The other values are names of `MealPhotos` methods that take a meal and an index, so a new
  // option needs such a method or a branch of its own. Closing without a choice does nothing.
  if (task === 'add') await photos.add(meal);
  else if (task) await photos[task](meal, 0);
}
