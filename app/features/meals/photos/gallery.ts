import type { DayMeal, MealPhoto } from '../records';

interface Shown {
  photo: MealPhoto;
  meal: DayMeal;
}

/** The photos that can be looked at together with one of a meal's. */
export function galleryWith(
  meals: readonly DayMeal[],
  tapped: DayMeal,
  place: number,
  which: 'sameName' | 'samePlace',
): { photos: Shown[]; start: number } {
  const photos = meals.flatMap((meal) =>
    meal.photos
      .filter((_, index) => (which === 'sameName' ? meal.name === tapped.name : index === place))
      .map((photo) => ({ photo, meal })),
  );
  const start = photos.findIndex(({ photo }) => photo === tapped.photos[place]);
  return { photos, start: Math.max(start, 0) };
}
