/*
 * Makes the classrooms of a school and spreads its children over them. Main classes create the
 * children, while sub classes only choose from a list of existing ones, so the main classes have
 * to be made first. Ids come from the school, the class name and the child's place, so they repeat
 * for the same input.
 */
import { subDays, subYears } from 'date-fns';
import { between, guid } from './chance';
import { type Child, type Classroom, makeChild } from './people';
import { picture } from './pictures';

export const MAIN_CLASS = 1;
export const SUB_CLASS = 2;

export interface Group {
  classroom: Classroom;
  children: Child[];
}

const CLASS_SIZE = 25;
const LEVELS = [
  { name: 'Mầm', age: 3 },
  { name: 'Chồi', age: 4 },
  { name: 'Lá', age: 5 },
  { name: 'Nhà trẻ', age: 2 },
];
const SUB_CLASSES = ['Tiếng Anh', 'Múa', 'Vẽ', 'Bơi'];

/** Main classes by age. In each, one child has its birthday today. */
export function makeMainClasses(schoolId: string, size: number, now: Date): Group[] {
  // At least two classes, however small the school: 60 children give round(2.4) = 2, and 100 give
  // 4.
  const count = Math.max(2, Math.round(size / CLASS_SIZE));
  // Runs on through all classes, because the children's names are dealt out by this number.
  let number = 0;
  return Array.from({ length: count }, (_, i) => {
    const { name, age } = LEVELS[i % LEVELS.length] as (typeof LEVELS)[number];
    // The fifth class starts the levels again as "Mầm 2". The names must differ within a school,
    // as the ClassroomId is made from them.
    const className = `${name} ${1 + Math.floor(i / LEVELS.length)}`;
    const classroom = makeClassroom(schoolId, className, MAIN_CLASS);
    // Spreads the remainder over the first classes: 70 children in 3 classes make 24, 23 and 23.
    const children = Array.from({ length: Math.ceil((size - i) / count) }, (_, n) => {
      const id = guid(classroom.ClassroomId, 'child', n);
      // At most 364 days before the birthday that falls today, so no child of the class has
      // reached the next age yet.
      const birthday = subDays(subYears(now, age), n === 0 ? 0 : between(1, 364, id, 'birthday'));
      return makeChild(id, number++, classroom, birthday, now);
    });
    return { classroom, children };
  });
}

/** Sub classes take some children out of every main class. */
export function makeSubClasses(schoolId: string, everybody: Child[]): Group[] {
  // With four sub classes and a step of eight, half of the children are in one and nobody is in
  // two. The child objects are shared and keep the ClassroomId of their main class.
  return SUB_CLASSES.map((name, i) => ({
    classroom: makeClassroom(schoolId, name, SUB_CLASS),
    children: everybody.filter((_, n) => n % 8 === i),
  }));
}

/** The address of a class's picture. The nurseries have none. */
export function pictureOfClass({ ClassroomId, ClassName }: Classroom): string | null {
  return ClassName.startsWith('Nhà trẻ') ? null : picture('school', ClassroomId);
}

function makeClassroom(schoolId: string, ClassName: string, ClassType: number): Classroom {
  return { ClassroomId: guid(schoolId, 'class', ClassName), ClassName, ClassType };
}
