/*
 * Keeps the evaluation periods of each class in a school and what every child got in them. The
 * book builds all periods when it is made, but a child's result is derived only when first asked
 * for and then held by its period. Callers find a period through the book and go on from there to
 * results and counts.
 */
import { subDays } from 'date-fns';
import { between, draw, guid } from '../data/chance';
import { timeText } from '../data/days';
import type { Child, Classroom } from '../data/people';
import { perSchool, type School, WHOLE_SCHOOL } from '../school';
import { refusal } from '../service/refusal';
import { makeCriteria, makeLevels } from './criteria';

export interface Attachment {
  EvaluationResultId?: string | null;
  EvaluationResultAttachmentId?: string;
  FileId?: string;
  AttachmentUrl?: string;
  State?: number;
}

/** What one child has got in one period. */
export interface Result {
  /** Null until it is first saved. */
  id: string | null;
  /** By criterion: the place of the level in its scale. */
  levels: Map<string, number>;
  comment: string | null;
  attachments: Attachment[];
}

export class Period {
  readonly EvaluationId: string;
  sentAt: string | undefined;
  /**
   * By StudentId, filled by resultOf as children are asked for.
   */
  readonly #results = new Map<string, Result>();

  constructor(
    readonly classroom: Classroom,
    readonly children: readonly Child[],
    readonly criteria: ReturnType<typeof makeCriteria>,
    readonly name: string,
    readonly month: Date,
    readonly isPast: boolean,
  ) {
    // The name carries the month, so class, name and year together keep the periods apart.
    this.EvaluationId = guid(classroom.ClassroomId, name, month.getFullYear());
  }

  /** How many criteria get a level. */
  get size(): number {
    // Groups are only headings and get no level. A period without criteria has size 0.
    return this.criteria.filter(({ IsParent }) => !IsParent).length;
  }

  /**
   * Stores the result even on a mere read and returns the stored object itself, so what a caller
   * changes in it stays.
   */
  resultOf({ StudentId }: Child): Result {
    const result = this.#results.get(StudentId) ?? this.#earlierResult(StudentId);
    this.#results.set(StudentId, result);
    return result;
  }

  countOf(child: Child): number {
    const { levels } = this.resultOf(child);
    // Counts by the criteria of this period: a level under any other id is ignored.
    return this.criteria.filter((one) => !one.IsParent && levels.has(one.EvaluationCriteriaId))
      .length;
  }

  get evaluated(): Child[] {
    // Asks for every child's result, so all of them are derived and stored after this.
    return this.children.filter((child) => this.countOf(child) > 0);
  }

  /** Of this month, some are done, some begun. */
  #earlierResult(StudentId: string): Result {
    const key = [this.EvaluationId, StudentId];
    // The shift puts past periods between -0.5 and 0.5: about 95 percent are done and the rest
    // begun. For the current month about 45 percent are done, 15 begun and 40 untouched.
    const fate = draw(...key) + (this.isPast ? -0.5 : 0);
    // A begun result lacks at least one level. With 11 criteria a draw of 0.5 in the current month
    // gives 1 + floor(0.5 * 10) = 6 levels.
    const done = fate < 0.45 ? this.size : fate < 0.6 ? between(1, this.size - 1, ...key) : 0;
    // Levels go to the first criteria in list order. A negative count would make slice cut from
    // the end, hence the lower bound of 0.
    const graded = this.criteria.filter(({ IsParent }) => !IsParent).slice(0, Math.max(0, done));
    // Without any level the id stays null, as for a result that was never saved.
    return {
      id: graded.length ? guid(...key, 'result') : null,
      levels: new Map(
        graded.map(({ EvaluationCriteriaId: id }) => [id, between(2, 4, ...key, id)]),
      ),
      comment: graded.length && draw(...key, 'comment') < 0.5 ? 'Con ngoan, ăn ngủ tốt.' : null,
      attachments: [],
    };
  }
}

const MONTHS = 6;

class EvaluationBook {
  readonly levels;
  readonly #periods: Period[];

  constructor(readonly school: School) {
    this.levels = makeLevels(school.id);
    const criteria = makeCriteria(school.id);
    const now = school.now();
    this.#periods = school.classrooms.flatMap((classroom) => {
      const children = school.childrenOf(classroom.ClassroomId);
      const months = Array.from({ length: MONTHS }, (_, ago) => {
        // Counts back from the first of the month: from 31 March, keeping the day would land on 31
        // February and so in March again. A negative month rolls into the year before.
        const month = new Date(now.getFullYear(), now.getMonth() - ago, 1);
        const name = `Đánh giá tháng ${month.getMonth() + 1}`;
        const period = new Period(classroom, children, criteria, name, month, ago > 0);
        // The service writes some times with a zone and some without.
        const zone = ago % 2 ? '' : '+07:00';
        // The current month stays without sentAt. Last month's is 30 days back and has no zone,
        // the one before is 60 days back and has one.
        if (ago > 0) period.sentAt = timeText(subDays(now, ago * 30)) + zone;
        return period;
      });
      // Somebody has made it and not filled it in yet.
      const blank = new Period(classroom, children, [], 'Đánh giá cuối năm', now, false);
      return [...months, blank];
    });
  }

  /** The periods of a class, or of all. */
  of(classroomId: string): Period[] {
    const { ClassroomId } = this.school.classroom(classroomId);
    const isAll = ClassroomId === WHOLE_SCHOOL.ClassroomId;
    return this.#periods.filter(({ classroom }) => isAll || classroom.ClassroomId === ClassroomId);
  }

  /** Refuses a period of another class. */
  period(classroomId: string, evaluationId: string): Period {
    // Both ids have to match, so an existing evaluation asked for under another class is refused
    // like an unknown one.
    const found = this.#periods.find(
      ({ classroom, EvaluationId }) =>
        classroom.ClassroomId === classroomId && EvaluationId === evaluationId,
    );
    if (!found) throw refusal(404, `No evaluation "${evaluationId}" of class "${classroomId}"`);
    return found;
  }
}

export const evaluationsOf = perSchool((school) => new EvaluationBook(school));
