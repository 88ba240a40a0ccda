/*
 * Answers with figures about the posts of classes and with the birthdays of children and their
 * families. No post is stored: `postsOf` derives a number from the class and the school's day, so
 * both feed endpoints agree on the same day. Birthdays are found by month and day among
 * `childrenOf` a class, and ages are reckoned from the school's own clock.
 */
import { differenceInYears } from 'date-fns';
import { literal, strictObject, string } from 'valibot';
import { between } from '../data/chance';
import { pictureOfClass } from '../data/classes';
import { type Day, dateOf } from '../data/days';
import type { School } from '../school';
import { endpoints, queryOf } from '../service/endpoints';

/** The figures of the homes that no other feature of the sample counts. */
export const home = endpoints();

const SCHOOL = '/apis/g1/kids/teacher-mobile';

home.get('/apis/g1/feed/Posts/stats', (c) => {
  const { school } = c.var;
  const { classroomId } = queryOf(c, ofFeed(school));
  // An empty `classroomId` makes each class compare with its own id, so all of them stay.
  const classes = school.classrooms.filter(
    ({ ClassroomId }) => ClassroomId === (classroomId || ClassroomId),
  );
  const posts = classes.map(({ ClassroomId }) => postsOf(school, ClassroomId));
  // The other figures hang on this total. Classes with 0, 2 and 3 posts give 5, hence 20 images
  // and 55 likes, with 2 of 3 classes counted as having posted.
  const total = posts.reduce((sum, number) => sum + number, 0);
  return c.json({
    ClassGroup: { ClassPosted: posts.filter(Boolean).length, TotalGroup: classes.length },
    TeachersPostPhotos: { TotalPost: total, TotalImage: total * 4, TotalVideo: total },
    ParentsInteract: { TotalLike: total * 11, TotalComment: total * 3 },
    StatusPost: { CountPendingPost: classroomId ? 0 : 2 },
  });
});

home.get('/apis/g1/feed/Posts/DashboardPost', (c) => {
  const { school } = c.var;
  // Called for its check alone; the rows cover all classes whatever `classroomId` says.
  queryOf(c, ofFeed(school));
  const rows = school.classrooms.map((classroom) => ({
    ClassName: classroom.ClassName,
    AvatarUrl: pictureOfClass(classroom),
    NumPost: postsOf(school, classroom.ClassroomId),
  }));
  const [posted, notPosted] = [
    rows.filter((row) => row.NumPost),
    rows.filter((row) => !row.NumPost),
  ];
  return c.json({
    ClassPosted: posted.length,
    ClassNotPosted: notPosted.length,
    ClassPostedList: posted,
    ClassNotPostedList: notPosted,
  });
});

home.get(`${SCHOOL}/Students/Classroom/:id/Birthday`, (c) => {
  const { school } = c.var;
  const children = school.childrenOf(c.req.param('id'));
  return c.json(
    children
      .filter(({ DateOfBirth }) => isBirthday(DateOfBirth, school.today))
      .map(({ StudentId, FullName, NickName, StudentAvatar, DateOfBirth }) => ({
        ...{ StudentId, FullName, NickName, StudentAvatar, DateOfBirth },
        Age: ageOn(DateOfBirth, school.now()),
      })),
  );
});

// One row for each family member with a birthday, so a child may appear twice or not at all.
home.get(`${SCHOOL}/StudentFamilies/Classroom/:id/BirthdayToday`, (c) => {
  const { school } = c.var;
  return c.json(
    school.childrenOf(c.req.param('id')).flatMap(({ FullName, NickName, Family }) =>
      Family.filter(({ DateOfBirth }) => isBirthday(DateOfBirth, school.today)).map((parent) => ({
        StudentFullName: FullName,
        StudentNickName: NickName,
        RelationshipName: parent.RelationshipName,
        ParentAvatarUrl: null,
        ParentAge: ageOn(parent.DateOfBirth, school.now()),
      })),
    ),
  );
});

/**
 * Built for each request because `tenanId` must equal the id of the school that is asked.
 */
function ofFeed({ id }: School) {
  return strictObject({ classroomId: string(), tenanId: literal(id) });
}

function postsOf(school: School, classroomId: string): number {
  return between(0, 3, classroomId, school.today, 'posts');
}

/**
 * Both sides become month and day: "2020-03-14T00:00:00" and "2024-03-14" each give "03-14".
 */
function isBirthday(dateOfBirth: string, today: Day): boolean {
  return dateOfBirth.slice(5, 10) === today.slice(5);
}

/**
 * Counts completed years only; the time in the date of birth is cut off first.
 */
function ageOn(dateOfBirth: string, now: Date): number {
  return differenceInYears(now, dateOf(dateOfBirth.slice(0, 10)));
}
