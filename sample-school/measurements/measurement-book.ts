/*
 * Keeps the measuring periods of a school's classes in memory, with one line for each child of the
 * class. When a book is made, it fills itself with eight past periods per main class through the
 * same create method that later requests use. Lines and periods point at each other, which lets
 * history start from a line alone. The order of the list carries meaning: create puts new periods
 * in front, and history takes whatever stands behind a period as earlier.
 */
import { subMonths } from 'date-fns';
import { draw, guid } from '../data/chance';
import { MAIN_CLASS } from '../data/classes';
import { dateOf, timeText } from '../data/days';
import type { Child } from '../data/people';
import { perSchool, type School } from '../school';
import { refusal } from '../service/refusal';
import { heightAt, weightAt, weightFor } from './growth-standards';

/** One child in one period. */
export interface Line {
  MeasurementDetailId: string;
  period: Period;
  child: Child;
  /**
   * Null and 0 both stand for a value that is lacking, so readers test for truthiness instead of
   * comparing with null.
   */
  Height: number | null;
  Weight: number | null;
  isSent: boolean;
}

export interface Period {
  MeasurementPeriodId: string;
  MeasurementPeriodName: string;
  MeasurementDate: string;
  MeasurementMonth: number;
  MeasurementYear: number;
  ClassroomId: string;
  isSent: boolean;
  lines: Line[];
}

const MONTHS_BETWEEN = 3;
const PERIODS = 8;

/** All that was ever measured. The newest period comes first. */
export class MeasurementBook {
  periods: readonly Period[] = [];
  /**
   * Only ever counts up, so a period made after another was deleted does not get the deleted one's
   * number.
   */
  #created = 0;

  constructor(private readonly school: School) {
    const classes = school.classrooms.filter(({ ClassType }) => ClassType === MAIN_CLASS);
    // Runs from the oldest to the newest because create puts each period in front. Index 7 lies 21
    // months back, index 0 is now.
    for (let index = PERIODS - 1; index >= 0; index--) {
      const date = subMonths(school.now(), index * MONTHS_BETWEEN);
      for (const { ClassroomId } of classes) this.#makePeriod(ClassroomId, date, index);
    }
  }

  ofClass(classroomId: string): Period[] {
    return this.periods.filter(({ ClassroomId }) => ClassroomId === classroomId);
  }

  period(id: string): Period {
    const found = this.periods.find(({ MeasurementPeriodId }) => MeasurementPeriodId === id);
    if (!found) throw refusal(404, `No measurement period "${id}"`);
    return found;
  }

  line(id: string, studentId: string): Line {
    const found = this.periods
      .flatMap(({ lines }) => lines)
      .find((one) => one.MeasurementDetailId === id && one.child.StudentId === studentId);
    if (!found) throw refusal(404, `No measurement "${id}" of the child "${studentId}"`);
    return found;
  }

  /** What was measured of a child until then, the newest first. */
  history({ child, period }: Line): Line[] {
    // The slice begins with the line's own period, so that line is the first in the result. Order
    // is that of creation, not of the date entered. Children are compared as objects, not by id.
    return this.periods
      .slice(this.periods.indexOf(period))
      .flatMap(({ lines }) => lines.filter((line) => line.child === child));
  }

  create(ClassroomId: string, date: string, year: number, month: number): Period {
    const name = this.#nameOf(year, month);
    const same = this.ofClass(ClassroomId).filter(
      (one) => one.MeasurementYear === year && one.MeasurementMonth === month,
    );
    // A second period of the same class and month is told apart by its name, with "(đợt 2)" at the
    // end.
    const suffix = same.length > 0 ? ` (đợt ${same.length + 1})` : '';
    const created: Period = {
      MeasurementPeriodId: guid(ClassroomId, 'period', ++this.#created),
      MeasurementPeriodName: name + suffix,
      MeasurementDate: date,
      MeasurementMonth: month,
      MeasurementYear: year,
      ClassroomId,
      isSent: false,
      lines: [],
    };
    // Filled in only now, because each line needs the finished period to point back to and its id
    // for its own.
    created.lines = this.school.childrenOf(ClassroomId).map((child) => ({
      MeasurementDetailId: guid(created.MeasurementPeriodId, child.StudentId),
      ...{ period: created, child, Height: null, Weight: null, isSent: false },
    }));
    this.periods = [created, ...this.periods];
    return created;
  }

  #nameOf(year: number, month: number): string {
    // The year is left out if it is the current one at creation. The name is stored, so it does
    // not change when the year turns.
    const isThisYear = year === this.school.now().getFullYear();
    return `Cân đo tháng ${month}${isThisYear ? '' : `/${year}`}`;
  }

  /** One of those that were there before anybody looked. */
  #makePeriod(classroomId: string, date: Date, index: number) {
    const isNew = index === 0;
    // Of the newest a part is still to be done; some children lack one value.
    const share = isNew ? 0.55 : 0.95;
    const period = this.create(
      classroomId,
      timeText(date),
      date.getFullYear(),
      date.getMonth() + 1,
    );
    period.isSent = !isNew && index !== 2;
    for (const line of period.lines) {
      const luck = draw(line.child.StudentId, 'measured', index);
      const { height, weight } = sizeOf(line.child, date, index);
      // In the newest period a draw below 0.55 gives both values, 0.57 only the height, and 0.6
      // neither. In older ones the limits are 0.95 and 0.99.
      line.Height = luck < share + 0.04 ? height : null;
      line.Weight = luck < share ? weight : 0;
      line.isSent = period.isSent;
    }
  }
}

export const measurementsOf = perSchool((school) => new MeasurementBook(school));

export function monthsOld({ DateOfBirth }: Child, at: Date): number {
  const birth = dateOf(DateOfBirth.slice(0, 10));
  // Counts calendar months and ignores the day: a child born on 31 January is one month old on 1
  // February.
  return (at.getFullYear() - birth.getFullYear()) * 12 + at.getMonth() - birth.getMonth();
}

/** Each child keeps to a line of its own, but scales and children don't always stand still. */
function sizeOf(child: Child, date: Date, index: number) {
  const months = monthsOld(child, date);
  // Stretches a draw between 0 and 1 to the range from -1 to 1.
  const around = (...key: string[]) => draw(child.StudentId, ...key) * 2 - 1;
  const tall = heightAt(months);
  const heavy = weightAt(months);
  const slip = draw(child.StudentId, 'slip', index) < 0.06 ? 3 : 0;
  // The key has no period in it, so a child keeps its distance from the median each time; only the
  // slip of 3 cm depends on the period.
  const height = tall.median + tall.deviation * around('tall') * 1.6 - slip;
  // The draw for the height counts here too, so tall children tend to be heavier.
  const weight = heavy.median + heavy.deviation * (around('tall') + around('heavy') * 1.3);
  return { height: tenth(height), weight: tenth(weight + around('meal', `${index}`) * 0.5) };
}

export function bmiOf({ Height, Weight }: Pick<Line, 'Height' | 'Weight'>): number | null {
  // 16 kg at 100 cm gives 16. A lacking height is caught before it could become a division by
  // zero.
  return Height && Weight ? tenth(Weight / (Height / 100) ** 2) : null;
}

/** 1 normal, 2 overweight, 4 obese, 3 and 5 underweight. */
export function statusOf({ Height, Weight }: Pick<Line, 'Height' | 'Weight'>): number | null {
  if (!Height || !Weight) return null;
  const { median, deviation } = weightFor(Height);
  // Measured against the weight for this height, not for the age. At 100 cm, 19 kg is 3.5 kg above
  // the median, or 2.5 deviations, which gives 2.
  const away = (Weight - median) / deviation;
  // The outer limits must be tested before the inner ones, or 4 and 5 would never be returned.
  // Exactly 2 deviations still count as normal.
  if (away > 3) return 4;
  if (away > 2) return 2;
  if (away < -3) return 5;
  return away < -2 ? 3 : 1;
}

function tenth(value: number): number {
  return Math.round(value * 10) / 10;
}
