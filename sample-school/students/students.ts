/*
 * Answers requests about the children of a class and about a single child. The school of the
 * session supplies the children, so an id unknown there ends in a 404 from its lookups. Lists
 * leave out the family, which the edit route adds in a varied form; transfers and extra classes
 * are worked out anew for each request.
 */
import { literal, strictObject, string } from 'valibot';
import { between, draw, guid, pick } from '../data/chance';
import { MAIN_CLASS, SUB_CLASS } from '../data/classes';
import type { Child } from '../data/people';
import type { School } from '../school';
import { endpoints, queryOf } from '../service/endpoints';
import { notesOn } from './notes';
import { transferOf } from './transfers';

/** The children of a class and their records. */
export const students = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/Students';

/**
 * Query values arrive as text, hence '-1' and not a number. Another value or an additional key is
 * refused with 400.
 */
const ofClass = strictObject({ classroomId: string(), take: literal('-1') });
for (const path of [PATH, `${PATH}/v3`]) {
  students.get(path, (c) => c.json(listOf(c.var.school, queryOf(c, ofClass).classroomId)));
}

students.get(`${PATH}/Classroom/:id`, (c) => c.json(listOf(c.var.school, c.req.param('id'))));

function listOf(school: School, classroomId: string) {
  // Taking Family out here keeps it from the rows; transferOf does without it.
  return school.childrenOf(classroomId).map(({ Family, ...child }) => ({
    ...child,
    LastTransferDate: transferOf(school, child)?.TransferDate ?? null,
  }));
}

students.get(`${PATH}/edit/:id`, (c) => {
  const child = c.var.school.child(c.req.param('id'));
  const { StudentId } = child;
  // IdNumber comes last to join the copied fields: a drawn 12345678901 becomes "012345678901",
  // twelve digits, and a draw of 0.7 or more gives null.
  return c.json({
    ...child,
    Family: familyOf(child),
    IdNumber: draw(StudentId, 'id') < 0.7 ? `0${between(1e10, 9e10, StudentId, 'id')}` : null,
  });
});

/** Not everything is known of everybody; and some children have more people who look after them. */
function familyOf({ StudentId, Family }: Child) {
  const [mother, father] = Family;
  // Fields not named here, such as the date of birth, stay those of the mother.
  const grandmother = {
    ...mother,
    StudentFamilyId: guid(StudentId, 'Bà ngoại'),
    RelationshipKey: 3,
    RelationshipName: 'Bà ngoại',
    FullName: 'Công Tằng Tôn Nữ Nguyễn Thị Hoàng Phương Khánh',
    PhoneNumber: '010 3825 1234 (nhà riêng)',
  };
  // The unchanged family holds two of the four places. The third blanks the father's phone number
  // and birth date, the fourth adds a person.
  return pick(
    [
      Family,
      Family,
      [mother, { ...father, PhoneNumber: '', DateOfBirth: '0001-01-01T00:00:00' }],
      [...Family, grandmother],
    ],
    StudentId,
    'family',
  );
}

students.get(`${PATH}/:id/ClassroomData`, (c) => {
  const { school } = c.var;
  const child = school.child(c.req.param('id'));
  const { StudentId, ClassName, ClassroomId } = child;
  return c.json({
    ...{ StudentId, ClassName, ClassroomId },
    ExtraClassrooms: classesOf(school, child, SUB_CLASS),
    ClassStudentHistory: transferOf(school, child) ?? null,
  });
});

students.get(`${PATH}/:id/Classrooms`, (c) => {
  const { school } = c.var;
  const child = school.child(c.req.param('id'));
  return c.json([MAIN_CLASS, SUB_CLASS].flatMap((type) => classesOf(school, child, type)));
});

function classesOf(school: School, child: Child, type: number) {
  // The child must be the very object that school.child returns, since includes compares identity;
  // a spread copy would be found in no class.
  return school.classrooms.filter(
    ({ ClassType, ClassroomId }) =>
      ClassType === type && school.childrenOf(ClassroomId).includes(child),
  );
}

students.get('/apis/g1/kids/teacher-mobile/StudentNotes/Student/:id', (c) => {
  const { school } = c.var;
  return c.json(notesOn(school, school.child(c.req.param('id'))));
});
