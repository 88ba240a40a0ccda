/*
 * Builds the menu of a school for one day out of fixed texts. The day decides whether there is a
 * menu at all and which lunch is served; the other meals are the same every day. Nothing is
 * stored, so each call returns new objects that a caller may change without touching later
 * answers.
 */
import { differenceInCalendarDays } from 'date-fns';
import { guid } from '../data/chance';
import { type Day, dateOf } from '../data/days';
import { weekday } from '../data/rules';
import type { School } from '../school';

export interface Dish {
  IngredientName?: string;
  DishName: string | null;
  IngredientSortOrder?: number;
}

export interface Meal {
  MealId: string;
  MealName: string | null;
  Description?: string;
  Dishes?: Dish[];
}

/** How many days ahead the kitchen plans. */
const PLANNED = 10;

/** What there is to eat at a school; nothing on a day off, and none so far for later weeks. */
export function mealsOn(school: School, day: Day): Meal[] {
  // The difference is negative for past days, so they pass the limit and keep their menu. A school
  // day 10 days ahead still has one, 11 days ahead has none.
  const ahead = differenceInCalendarDays(dateOf(day), dateOf(school.today));
  if (!school.isSchoolDay(day) || ahead > PLANNED) return [];
  // The remainder keeps the index within the three rows: a weekday number of 4 gives row 1.
  const [soup, dish, fruit] = LUNCHES[weekday(dateOf(day)) % LUNCHES.length] ?? [];
  // Ids come from the school and the position in this list, not from the day. Moving a meal would
  // therefore give its id to another one, and marks and photos are kept by that id. Breakfast must
  // stay first, as other code takes the first meal for it.
  return [
    {
      MealName: 'Bữa sáng',
      Dishes: [
        { IngredientName: 'Món chính', DishName: 'Cháo thịt bằm', IngredientSortOrder: 1 },
        { DishName: 'Sữa tươi không đường' },
      ],
    },
    {
      MealName: 'Bữa trưa',
      Description: 'Bé dị ứng hải sản ăn thịt gà',
      Dishes: [
        { IngredientName: 'Tráng miệng', DishName: fruit ?? null, IngredientSortOrder: 3 },
        { IngredientName: 'Món canh', DishName: soup ?? null, IngredientSortOrder: 2 },
        { IngredientName: 'Món mặn', DishName: dish ?? null, IngredientSortOrder: 1 },
        { IngredientName: 'Món xào', DishName: '', IngredientSortOrder: 4 },
      ],
    },
    { MealName: null, Dishes: [{ DishName: PORTIONS }] },
    { MealName: 'Bữa chiều' },
  ].map((meal, index) => ({ MealId: guid(school.id, 'meal', index), ...meal }));
}

/**
 * Each row is read by position as soup, main dish and fruit. The names may contain HTML, which is
 * passed on unchanged.
 */
const LUNCHES = [
  ['Canh rau ngót', 'Cơm <b>cá kho</b>', 'Chuối'],
  ['Canh bí đỏ nấu tôm', 'Cơm <b>thịt kho trứng</b><br>Đậu phụ sốt cà chua', 'Dưa hấu'],
  ['Canh chua cá lóc', 'Cơm gà xé', 'Thanh long'],
];
const PORTIONS =
  '<table><tr><th>Nhóm</th><th>Sữa chua</th></tr><tr><td>Nhà trẻ</td><td>50 g</td></tr><tr><td>Mẫu giáo</td><td>100 g</td></tr></table>';
