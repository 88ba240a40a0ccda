import type { Classroom } from '#session/records.ts';
import type { DayMeal } from './records';

/** What the menu is opened with: from a home that shows another day, else nothing. */
export interface MenuArgs {
  argumentDate?: Date;
}

/** What the roll of a meal is opened with. */
export interface MealStudentInfoArgs {
  classroom: Classroom;
  date: Date;
  /** All of that day; one can change among them. */
  meals: readonly DayMeal[];
  meal: DayMeal;
  /** Told when another class is chosen. */
  onClass: (classroom: Classroom) => void;
}
