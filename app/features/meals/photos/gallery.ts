import type { DayMeal, MealPhoto } from '../records';

interface Shown {
  photo: MealPhoto;
  meal: DayMeal;
}

/** The photos that can be looked at together with one of a meal's. */
export function galleryWith(
  meals: readonly DayMeal[],
  tapped: DayMeal,
  index: number,
  which: 'sameName' | 'samePlace',
): { photos: Shown[]; start: number } {
  const photos = meals.flatMap((meal) =>
    meal.photos
      .filter((_, at) => (which === 'sameName' ? meal.name === tapped.name : at === index))
      .map((photo) => ({ photo, meal })),
  );
  const start = photos.findIndex(({ photo }) => photo === tapped.photos[index]);
  return { photos, start: Math.max(start, 0) };
}
