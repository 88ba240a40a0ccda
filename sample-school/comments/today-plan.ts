import { pipe, regex, strictObject, string } from 'valibot';
import { picture } from '../data/pictures';
import { endpoints, queryOf } from '../service/endpoints';

/** What a class eats and does on a day, as those who write comments see it. */
export const todayPlan = endpoints();

const ClassDay = strictObject({
  classroomId: string(),
  selectedDate: pipe(string(), regex(/^\d{4}-\d\d-\d\d$/)),
});
todayPlan.get('/apis/g1/kids/teacher-mobile/StudentComments/TodayPlan', (c) => {
  const { school } = c.var;
  const { classroomId, selectedDate } = queryOf(c, ClassDay);
  school.classroom(classroomId);
  if (!school.isSchoolDay(selectedDate)) return c.json({});
  return c.json({ ListMeal: MEALS, ListActivity: ACTIVITIES });
});

const MEALS = [
  { MealName: 'Bữa sáng', DishName: ['Cháo thịt bằm'], MealPictureUrl: picture('photo', 'meal') },
  { MealName: 'Bữa trưa', DishName: ['Cơm <b>cá kho</b>', 'Canh rau ngót'], MealPictureUrl: '' },
  { MealName: 'Bữa xế', DishName: ['Sữa chua'] },
  { MealName: 'Bữa chiều' },
];

const ACTIVITIES = [
  { ActivityName: 'Đón trẻ', ActivityContent: 'Cô đón trẻ, <i>trò chuyện</i> với phụ huynh' },
  { ActivityName: 'Hoạt động học', ActivityContent: 'Làm quen chữ <b>O, Ô, Ơ</b>' },
  {
    ActivityName: 'Hoạt động học',
    ActivityContent: '<table><tr><td>Nhóm 1</td><td>Tô màu</td></tr></table>',
  },
  { ActivityName: 'Hoạt động ngoài trời', ActivityContent: 'Chơi vận động: mèo đuổi chuột' },
];
