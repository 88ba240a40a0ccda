/*
 * Turns requests about meals into calls on the stored marks, photos and notes, and shapes the JSON
 * replies. Input is checked against strict schemas, which refuse unknown fields. Handlers that are
 * given a meal id pass it through mealOn, so an id that is not on that day's menu ends in a 404
 * before anything is stored. Photo changes read the present list, build a new one and write it
 * back whole.
 */
import {
  array,
  literal,
  maxLength,
  minLength,
  number,
  optional,
  picklist,
  pipe,
  strictObject,
  string,
} from 'valibot';
import { attendanceOn } from '../attendance/attendance-days';
import { guid } from '../data/chance';
import { MAIN_CLASS, pictureOfClass } from '../data/classes';
import type { Day } from '../data/days';
import type { Uploads } from '../files';
import { type School, WHOLE_SCHOOL } from '../school';
import { bodyOf, day, endpoints, moment, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import {
  countEaten,
  eatenOn,
  markEaten,
  noteOf,
  picturesOf,
  setNote,
  setPictures,
} from './meal-days';
import { type Meal, mealsOn } from './menu';

/** Menus, who ate, and photos of the plates. */
export const meals = endpoints();

const SCHOOL = '/apis/g1/kids/teacher-mobile';
const PATH = `${SCHOOL}/Meals`;
const MOST_PICTURES = 6;

/**
 * The menu of the day is the only source of valid ids, so on a day without meals every id is
 * refused.
 */
function mealOn(school: School, date: Day, id: string): Meal {
  const found = mealsOn(school, date).find(({ MealId }) => MealId === id);
  if (!found) throw refusal(404, `No meal "${id}" on ${date}`);
  return found;
}

const OfClass = strictObject({ filterDate: day, classroomId: string() });

meals.get(`${PATH}/GetMealByDay`, (c) => {
  const { school } = c.var;
  const { filterDate, classroomId } = queryOf(c, OfClass);
  school.classroom(classroomId);
  // The description is taken out of each meal here. A meal without photos gets an undefined
  // address, which JSON leaves out, so the field is then missing rather than null.
  return c.json(
    mealsOn(school, filterDate).map(({ Description: _, ...meal }) => ({
      ...meal,
      MealPictureUrl: picturesOf(school, classroomId, filterDate, meal)[0]?.MealPictureUrl,
    })),
  );
});

meals.get(`${PATH}/GetMealByDayV2`, (c) => {
  const { school } = c.var;
  const { filterDate, classroomId } = queryOf(c, OfClass);
  const children = school.childrenOf(classroomId);
  return c.json({
    Description: noteOf(school, classroomId, filterDate),
    MealDatas: mealsOn(school, filterDate).map((meal) => {
      // The counts cover only children with a known answer, while CountStudent is the whole class,
      // so a client can work out how many are still open.
      const { yes, no } = countEaten(school, children, filterDate, meal.MealId);
      return {
        ...meal,
        CountStudentEat: yes,
        CountStudentNotEat: no,
        CountStudent: children.length,
        ListMealPicture: picturesOf(school, classroomId, filterDate, meal),
      };
    }),
  });
});

/**
 * This is a plain set of fields rather than a finished schema, so that a route can spread it and
 * replace one of them.
 */
const OfMeal = { classroomId: string(), mealId: string(), mealDate: moment };

meals.get(`${PATH}/MealLedgers`, (c) => {
  const { school } = c.var;
  const { classroomId, mealId, mealDate } = queryOf(c, strictObject(OfMeal));
  // Called only for its refusal; the meal it returns is not needed, as the ledger shows just the
  // id.
  mealOn(school, mealDate, mealId);
  return c.json(
    school.childrenOf(classroomId).map((child) => {
      const { StudentId, FullName, NickName, ClassroomId, ClassName, StudentAvatar } = child;
      return {
        ...{ StudentId, FullName, NickName, ClassroomId, ClassName, AvatarUrl: StudentAvatar },
        MealDate: `${mealDate}T00:00:00`,
        MealId: mealId,
        AttendanceStatus: attendanceOn(school, child, mealDate).AttendanceStatus,
        Status: eatenOn(school, child, mealDate, mealId),
      };
    }),
  );
});

/**
 * Query values arrive as text, so the status is one of two strings and becomes a number in the
 * handler. Unknown is not among them: a mark can be changed later, but not taken back.
 */
const Mark = strictObject({
  studentId: string(),
  mealId: string(),
  mealDate: moment,
  status: picklist(['0', '1']),
});
meals.post(`${PATH}/MealLedger`, (c) => {
  const { school } = c.var;
  const { studentId, mealId, mealDate, status } = queryOf(c, Mark);
  mealOn(school, mealDate, mealId);
  markEaten(school, school.child(studentId), mealDate, mealId, Number(status));
  return c.json(true);
});

meals.get(`${PATH}/Classroom`, (c) => {
  const { school } = c.var;
  // The classroomId that comes later in the object replaces the one from OfMeal, so only the
  // literal given here passes. The reply then covers the main classes of the school, not a single
  // one.
  const query = queryOf(c, strictObject({ ...OfMeal, classroomId: literal('') }));
  mealOn(school, query.mealDate, query.mealId);
  const classes = school.classrooms.filter(({ ClassType }) => ClassType === MAIN_CLASS);
  return c.json(
    classes.map((classroom) => {
      const { ClassroomId, ClassName } = classroom;
      const children = school.childrenOf(ClassroomId);
      const { yes, no } = countEaten(school, children, query.mealDate, query.mealId);
      return {
        ...{ ClassroomId, ClassName, CoverImage: pictureOfClass(classroom) },
        TotalStudentEat: yes,
        TotalStudentNotEat: no,
        TotalStudent: children.length,
      };
    }),
  );
});

const OfPhotos = { mealDate: day, classroomId: string() };
const Added = strictObject({ ...OfPhotos, meaId: string() });
const StoredFile = strictObject({
  FileId: string(),
  FileName: string(),
  FileSize: number(),
  Extension: string(),
  StorageFileType: literal(14),
  State: literal(1),
});
/**
 * The type shares its name with the schema but asks only for the id, which is all that pictureOf
 * reads.
 */
type StoredFile = { FileId: string };

/**
 * The file's id becomes the photo's id, which is what a later removal compares with its fileName.
 */
const pictureOf = (uploads: Uploads, { FileId }: StoredFile) => ({
  MealPictureId: FileId,
  MealPictureUrl: uploads.addressOf(FileId),
});

meals.post(`${PATH}/UploadMealPictureV2`, async (c) => {
  const { school } = c.var;
  const { meaId, mealDate, classroomId } = queryOf(c, Added);
  const files = await bodyOf(c, pipe(array(StoredFile), minLength(1)));
  const there = picturesOf(school, classroomId, mealDate, mealOn(school, mealDate, meaId));
  // Photos already there go first, drawn ones included, so the first upload also turns the drawn
  // ones into stored ones.
  const all = [...there, ...files.map((file) => pictureOf(c.env.sample.uploads, file))];
  // Counted before storing, so a refused upload changes nothing: 4 photos and 3 new ones make 7,
  // more than 6, and the 4 stay.
  if (all.length > MOST_PICTURES) throw refusal(400, `A meal has ${MOST_PICTURES} photos at most`);
  setPictures(school, classroomId, mealDate, meaId, all);
  return c.json(true);
});

/** Older apps know one photo of a meal, the first. */
meals.post(`${PATH}/UploadMealPicture`, async (c) => {
  const { school } = c.var;
  const { meaId, mealDate, classroomId } = queryOf(c, Added);
  const first = pictureOf(c.env.sample.uploads, await bodyOf(c, StoredFile));
  const there = picturesOf(school, classroomId, mealDate, mealOn(school, mealDate, meaId));
  // The new photo takes the place of the first and the rest stay: a, b, c with a new n becomes n,
  // b, c. The list can grow only from none to one, so the limit needs no check here.
  setPictures(school, classroomId, mealDate, meaId, [first, ...there.slice(1)]);
  return c.json(true);
});

const Removed = strictObject({ ...OfPhotos, mealId: string(), fileName: string() });
meals.delete(`${PATH}/MealPictureV2`, async (c) => {
  const { school } = c.var;
  const { mealId, mealDate, classroomId, fileName } = queryOf(c, Removed);
  // The body must have the same fields as the query, but its values are not used; the query
  // decides what is removed.
  await bodyOf(c, Removed);
  const there = picturesOf(school, classroomId, mealDate, mealOn(school, mealDate, mealId));
  const left = there.filter(({ MealPictureId }) => MealPictureId !== fileName);
  // An unchanged length means that no photo had this id, so the request is refused and nothing is
  // written.
  if (left.length === there.length) throw refusal(404, `No photo "${fileName}"`);
  setPictures(school, classroomId, mealDate, mealId, left);
  return c.json(true);
});

const RemovedFirst = strictObject({ ...OfPhotos, mealId: string() });
meals.delete(`${PATH}/MealPicture`, async (c) => {
  const { school } = c.var;
  const { mealId, mealDate, classroomId } = queryOf(c, RemovedFirst);
  await bodyOf(c, RemovedFirst);
  const there = picturesOf(school, classroomId, mealDate, mealOn(school, mealDate, mealId));
  // Slicing an empty list gives an empty list, so removing from a meal without photos succeeds,
  // unlike the removal by name above.
  setPictures(school, classroomId, mealDate, mealId, there.slice(1));
  return c.json(true);
});

const Note = strictObject({
  model: strictObject({
    MealDate: day,
    Description: pipe(string(), maxLength(1000)),
    classroomId: optional(string()),
    State: literal(1),
  }),
  ReturnRecord: literal(true),
});
meals.post(`${SCHOOL}/MealClassrooms`, async (c) => {
  const { model } = await bodyOf(c, Note);
  // A request without a class is about the whole school, whose id then serves as the key of the
  // note.
  const { classroomId = WHOLE_SCHOOL.ClassroomId, MealDate, Description } = model;
  setNote(c.var.school, c.var.school.classroom(classroomId).ClassroomId, MealDate, Description);
  return c.json(true);
});

/** For the homes: how many meals have a photo. */
meals.get(`${PATH}/Dashboard`, (c) => {
  const { school } = c.var;
  const { classroomId, FilterDate } = queryOf(
    c,
    strictObject({ classroomId: string(), FilterDate: day }),
  );
  const all = mealsOn(school, FilterDate);
  // A meal counts once however many photos it has. On a day without meals both totals are 0.
  const withPhoto = all.filter(
    (meal) => picturesOf(school, classroomId, FilterDate, meal).length > 0,
  );
  return c.json({
    TotalMealHasImage: withPhoto.length,
    TotalMealNoImage: all.length - withPhoto.length,
    ImageAvatar: [],
  });
});

meals.get(`${SCHOOL}/Dishs/Today`, (c) => {
  const { school } = c.var;
  // A meal may come without dishes, hence the empty default. The index starts anew in each meal,
  // so the meal's id has to be part of the dish's id.
  return c.json(
    mealsOn(school, school.today).flatMap(({ MealId, Dishes = [] }) =>
      Dishes.map(({ DishName }, index) => ({
        DishId: guid(MealId, 'dish', index),
        MealId,
        DishName,
        DishDate: `${school.today}T00:00:00`,
      })),
    ),
  );
});
