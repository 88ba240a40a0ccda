/*
 * Draws a notice for a meal whose photos did not get through, with one button that sends the kept
 * draft again and one that drops it.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { DayMeal } from '../records';
import type { MealPhotos } from './meal-photos';
import styles from './unsent-photos.module.css';

/** Tells that photos of a meal wait to be sent again. */
export const UnsentPhotos = observer(({ photos, meal }: { photos: MealPhotos; meal: DayMeal }) => {
  // False while a send runs, and also once only the menu is still to be read again.
  if (!photos.hasFailed(meal)) return null;
  return (
    <p className={styles.unsent} role="status">
      <span>Chưa gửi được</span>
      <Button look="text" onClick={() => photos.send(meal)}>
        {t('Gửi lại')}
      </Button>
      <Button look="text" onClick={() => photos.discard(meal)}>
        Bỏ
      </Button>
    </p>
  );
});
