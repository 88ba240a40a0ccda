/*
 * Offers the day's meals by title and gives back a meal just when the pick differs from the
 * selected one.
 */
import type { Layers } from '#ui/layers.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { type DayMeal, mealTitle } from './records';

/** Lets the user change to another meal of the day. */
export async function chooseMeal(
  layers: Layers,
  meals: readonly DayMeal[],
  selected: DayMeal,
): Promise<DayMeal | undefined> {
  const id = await chooseOption(layers, {
    title: 'Chọn bữa ăn',
    options: meals.map((meal) => ({ value: meal.mealId, label: mealTitle(meal) })),
    selected: selected.mealId,
  });
  // A result that fits no meal also gives undefined.
  return id === selected.mealId ? undefined : meals.find(({ mealId }) => mealId === id);
}
