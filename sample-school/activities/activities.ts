/*
 * Makes up a class's activities for a day from the class, the date and fixed texts, and stores
 * nothing. The route turns the body into a day and a class, and activitiesOn builds the list from
 * them.
 */
import { optional, strictObject, string } from 'valibot';
import { guid } from '../data/chance';
import { type Day, dateOf } from '../data/days';
import { weekday } from '../data/rules';
import { type School, WHOLE_SCHOOL } from '../school';
import { bodyOf, dateAs, endpoints } from '../service/endpoints';

/** What the classes do when. */
export const activities = endpoints();

/**
 * Name and content can each be null: the nap has no content and the last entry has no name.
 */
interface Activity {
  ActivityId: string;
  ActivityName: string | null;
  ActivityContent: string | null;
}

/** The day of a class, each weekday with another lesson; nothing on days off. */
export function activitiesOn(school: School, classroomId: string, day: Day): Activity[] {
  const { ClassName } = school.classroom(classroomId);
  if (!school.isSchoolDay(day)) return [];
  // The remainder keeps the index within the list: with three lessons, a weekday of 4 gives 4 % 3
  // = 1, the counting lesson.
  const lesson = LESSONS[weekday(dateOf(day)) % LESSONS.length] ?? null;
  // The position goes into the guid, which tells the two entries named 'Hoạt động học' apart.
  // Moving an entry therefore changes its id.
  return [
    ['Đón trẻ', `Cô đón trẻ lớp ${ClassName}, <i>trò chuyện</i> với phụ huynh`],
    ['Thể dục sáng', '<p></p>'],
    ['Hoạt động học', lesson],
    ['Hoạt động học', GROUPS],
    ['Hoạt động <b>ngoài trời</b>', 'Chơi vận động: mèo đuổi chuột<br>Chơi tự do với cát và nước'],
    ['Giờ ngủ', null],
    [null, 'Ôn bài hát: <a href="https://nhac.example/ca-nha-thuong-nhau">Cả nhà thương nhau</a>'],
  ].map(([ActivityName = null, ActivityContent = null], index) => ({
    ActivityId: guid(classroomId, day, 'activity', index),
    ActivityName,
    ActivityContent,
  }));
}

const LESSONS = [
  '<p>Làm quen chữ <b>O, Ô, Ơ</b></p>',
  '<p>Toán: đếm đến 5, <b>nhận biết</b> nhóm có 5 đồ vật</p>',
  '<p>Kể chuyện: <i>Cáo, thỏ và gà trống</i></p>',
];
const GROUPS =
  '<table><tr><td>Nhóm 1</td><td>Tô màu</td></tr><tr><td>Nhóm 2</td><td>Xếp hình</td></tr></table>';

/**
 * The date needs a time without zone or fractions, as in 2025-03-04T00:00:00. Without a
 * ClassroomId the whole school is meant.
 */
const OfDay = strictObject({
  SelectedDate: dateAs(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/),
  ClassroomId: optional(string(), WHOLE_SCHOOL.ClassroomId),
});
activities.post('/apis/g1/kids/teacher-mobile/activitys/list-by-date', async (c) => {
  const { SelectedDate, ClassroomId } = await bodyOf(c, OfDay);
  return c.json(activitiesOn(c.var.school, ClassroomId, SelectedDate));
});
