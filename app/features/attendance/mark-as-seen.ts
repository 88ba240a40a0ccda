import { surely } from '#service/attempt.ts';
import { type StudentAttendanceRow, stateOf } from './rows';

type Day = StudentAttendanceRow;

interface Marks {
  /** The children's day as the user has seen it. */
  seen: readonly Day[];
  /** How it is now. */
  read: (children: readonly Day[]) => Promise<readonly Day[]>;
  /** Whether a day may still be marked; else it stays as it is. */
  fits?: (now: Day, seen: Day) => boolean;
  /** Whether a day is as the user wants it, whoever has marked it. */
  isDone: (now: Day, seen: Day) => boolean;
  /** Gives the days as they are then, as far as the service tells. */
  write: (children: readonly Day[]) => Promise<readonly Day[]>;
}

export interface Marked {
  days: readonly Day[];
  /** Those that a colleague has marked in another way meanwhile. */
  overtaken: readonly Day[];
}

/**
 * Marks the children whose day the service still holds as the user has seen it; what colleagues have
 * recorded since stays. When the answer is lost, the service is asked what became of it.
 */
export async function markAsSeen(marks: Marks): Promise<Marked> {
  const { seen, read, fits = isAsSeen, isDone, write } = marks;
  const seenOf = ({ studentId }: Day) => seen.find((one) => one.studentId === studentId) as Day;
  const now = await read(seen);
  const open = now.filter((day) => fits(day, seenOf(day)));
  const others = now.filter((day) => !open.includes(day));
  const find = async () => {
    const later = await read(open);
    return later.every((day) => isDone(day, seenOf(day))) ? later : undefined;
  };
  const marked = open.length > 0 ? await surely(() => write(open), find) : [];
  return {
    days: [...marked, ...others],
    overtaken: others.filter((day) => !isDone(day, seenOf(day))),
  };
}

/** A request for leave that is gone stands in nobody's way; an extra class knows of none. */
export function isAsSeen(now: Day, seen: Day): boolean {
  const [state, before] = [stateOf(now), stateOf(seen)];
  return state === before || (state === 'unmarked' && before === 'requested');
}

/** The same where requests for leave don't show: in a month, and before a camera. */
export function isAsMarked(now: Day, seen: Day): boolean {
  return isAsSeen({ ...now, studentLeaveRequestId: undefined }, seen);
}
