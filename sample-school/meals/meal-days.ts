/*
 * Answers who has eaten, which photos a class's meal has and what was noted, and lets later writes
 * override those answers. A written value wins; without one, eating and photos are drawn by chance
 * at each call and not stored. Reader and writer of the same kind of value share a map of the
 * school and must build its key alike, or a written value is never found.
 */
import { Attendance, attendanceOn } from '../attendance/attendance-days';
import { between, draw, guid } from '../data/chance';
import type { Day } from '../data/days';
import type { Child } from '../data/people';
import { picture } from '../data/pictures';
import { perSchool, type School } from '../school';
import { type Meal, mealsOn } from './menu';

const Eaten = { unknown: -1, no: 0, yes: 1 } as const;

interface MealPicture {
  MealPictureId: string;
  MealPictureUrl: string;
}

/** What teachers have written, each kept for its meal, day, and child or class. */
const written = perSchool(() => ({
  marks: new Map<string, number>(),
  pictures: new Map<string, readonly MealPicture[]>(),
  notes: new Map<string, string>(),
}));

/** Whether a child has eaten. Days that are over are complete; today only breakfast is under way. */
export function eatenOn(school: School, child: Child, day: Day, mealId: string): number {
  // A mark is looked up first, so it holds whatever the attendance says. The test is for undefined
  // because 0 is a valid mark.
  const known = written(school).marks.get(`${child.StudentId} ${day} ${mealId}`);
  if (known !== undefined) return known;
  const { AttendanceStatus } = attendanceOn(school, child, day);
  const isHere =
    AttendanceStatus === Attendance.atSchool || AttendanceStatus === Attendance.wentHome;
  const isServed = day < school.today || mealId === mealsOn(school, day)[0]?.MealId;
  const chance = draw(child.StudentId, day, mealId);
  // With a draw of 0.35, a child who is here has eaten on a past day, but is still unknown today.
  // From 0.4 on, both days go alike: below 0.9 is yes, the rest is no.
  if (!isHere || !isServed || (day === school.today && chance < 0.4)) return Eaten.unknown;
  return chance < 0.9 ? Eaten.yes : Eaten.no;
}

export function markEaten(
  school: School,
  child: Child,
  day: Day,
  mealId: string,
  status: number,
): void {
  written(school).marks.set(`${child.StudentId} ${day} ${mealId}`, status);
}

export function countEaten(
  school: School,
  children: readonly Child[],
  day: Day,
  mealId: string,
): { yes: number; no: number } {
  // Unknown falls into neither count, so the two need not add up to the class: of 20 children, 12
  // yes and 2 no leave 6 open.
  const all = children.map((child) => eatenOn(school, child, day, mealId));
  const count = (status: number) => all.filter((one) => one === status).length;
  return { yes: count(Eaten.yes), no: count(Eaten.no) };
}

/** The photos of a class's meal: today there are some of breakfast. */
export function picturesOf(
  school: School,
  classroomId: string,
  day: Day,
  { MealId }: Pick<Meal, 'MealId'>,
): readonly MealPicture[] {
  const key = [classroomId, day, MealId];
  const known = written(school).pictures.get(key.join(' '));
  // An empty list is truthy, so a meal whose photos were all removed stays without photos instead
  // of getting drawn ones again.
  if (known) return known;
  const isServed = day < school.today || MealId === mealsOn(school, day)[0]?.MealId;
  const count = isServed && day <= school.today ? between(1, 4, ...key, 'photos') : 0;
  return Array.from({ length: count }, (_, index) => {
    const MealPictureId = guid(...key, 'photo', index);
    return { MealPictureId, MealPictureUrl: picture('meal', MealPictureId) };
  });
}

export function setPictures(
  school: School,
  classroomId: string,
  day: Day,
  mealId: string,
  pictures: readonly MealPicture[],
) {
  // The list replaces the former one as a whole, so callers must also pass the photos that are to
  // stay.
  written(school).pictures.set([classroomId, day, mealId].join(' '), pictures);
}

/** What a class has noted on its portions. */
export function noteOf(school: School, classroomId: string, day: Day): string {
  return written(school).notes.get(`${classroomId} ${day}`) ?? '';
}

export function setNote(school: School, classroomId: string, day: Day, note: string) {
  written(school).notes.set(`${classroomId} ${day}`, note);
}
