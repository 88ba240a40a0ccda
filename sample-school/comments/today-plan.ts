import { strictObject, string } from 'valibot';
import { activitiesOn } from '../activities/activities';
import { picturesOf } from '../meals/meal-days';
import { mealsOn } from '../meals/menu';
import { day, endpoints, queryOf } from '../service/endpoints';

/** What a class eats and does on a day, as those who write comments see it. */
export const todayPlan = endpoints();

const ClassDay = strictObject({
  classroomId: string(),
  selectedDate: day,
});
todayPlan.get('/apis/g1/kids/teacher-mobile/StudentComments/TodayPlan', (c) => {
  const { school } = c.var;
  const { classroomId, selectedDate } = queryOf(c, ClassDay);
  const activities = activitiesOn(school, classroomId, selectedDate);
  const meals = mealsOn(school, selectedDate);
  // On a day off it has neither list.
  if (!activities.length) return c.json({});
  return c.json({
    ListMeal: meals.map((meal) => ({
      MealName: meal.MealName,
      DishName: meal.Dishes?.map(({ DishName }) => DishName),
      MealPictureUrl: picturesOf(school, classroomId, selectedDate, meal)[0]?.MealPictureUrl,
    })),
    ListActivity: activities.filter(({ ActivityContent }) => ActivityContent),
  });
});
