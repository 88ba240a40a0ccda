import { makeAutoObservable, observable } from 'mobx';
import type { App } from '#app.ts';
import { type AsRead, OwnWrites } from '#state/own-writes.ts';
import { monthsApart } from '#ui/dates/months.ts';
import {
  type DoseCounts,
  EMedicineUsedStatus,
  type MedicineDose,
  type MedicineRequest,
  type StudentMedicineStatusItem,
} from './records';

type Result = Pick<MedicineDose, 'status' | 'takenBy'>;

/** What a write did to the figures of a child. */
interface Move {
  write: number;
  studentId: string;
  /** Absent where the child's request was received. */
  dose?: { day: Date | undefined; from: EMedicineUsedStatus; to: EMedicineUsedStatus };
}

/** What was received and recorded on this phone: a dose that still looked open would be given twice. */
class MedicineResults {
  readonly #written = new OwnWrites<Partial<Result & Pick<MedicineRequest, 'isReceived'>>>();
  readonly #unsaved = observable.map<
    string,
    { from: EMedicineUsedStatus; to: EMedicineUsedStatus }
  >();
  readonly #withdrawn = observable.set<string>();
  private moves: readonly Move[] = [];

  constructor() {
    makeAutoObservable(this, {}, { deep: false });
  }

  reading<Value>(request: Promise<Value>): Promise<AsRead<Value>> {
    return this.#written.reading(request);
  }

  receive({ id, child: { studentId } }: MedicineRequest) {
    const write = this.#written.add(id, { isReceived: true });
    this.moves = [...this.moves, { write, studentId }];
  }

  record({ child: { studentId } }: MedicineRequest, dose: MedicineDose, result: Result) {
    const write = this.#written.add(dose.id, result);
    this.#unsaved.delete(dose.id);
    const { day, status: from } = dose;
    this.moves = [...this.moves, { write, studentId, dose: { day, from, to: result.status } }];
  }

  /** The service may have it all the same; a list read after that tells. */
  fail({ id, status }: MedicineDose, to: EMedicineUsedStatus) {
    this.#unsaved.set(id, { from: status, to });
  }

  withdraw(requestId: string) {
    this.#withdrawn.add(requestId);
  }

  /** The result that could not be saved, while the dose still is as it was. */
  unsaved({ id, status }: MedicineDose): EMedicineUsedStatus | undefined {
    const failed = this.#unsaved.get(id);
    return failed?.from === status ? failed.to : undefined;
  }

  requests({ value, writes }: AsRead<readonly MedicineRequest[]>): MedicineRequest[] {
    return value
      .filter(({ id }) => !this.#withdrawn.has(id))
      .map((request) => {
        const doses = this.doses({ value: request.doses, writes });
        const written = this.#written.since(writes, request.id);
        return { ...request, ...written, doses, counts: recount(request, doses) };
      });
  }

  /** The children of a month. */
  students(
    { value, writes }: AsRead<readonly StudentMedicineStatusItem[]>,
    month: Date,
  ): StudentMedicineStatusItem[] {
    const moves = this.moves.filter(({ write }) => write > writes);
    return value.map((child) =>
      moves
        .filter(({ studentId }) => studentId === child.studentId)
        .reduce((moved, { dose }) => moveStudent(moved, dose, month), child),
    );
  }

  doses({ value, writes }: AsRead<readonly MedicineDose[]>): MedicineDose[] {
    return value.map((dose) => ({ ...dose, ...this.#written.since(writes, dose.id) }));
  }
}

export function medicineResults({ drafts }: App): MedicineResults {
  return drafts.keep('medicine results', () => new MedicineResults());
}

/** The counts of a reply, after some of the doses that came with it have changed. */
export function recount(
  before: { doses: readonly MedicineDose[]; counts: DoseCounts },
  doses: readonly MedicineDose[],
): DoseCounts {
  const counts = { ...before.counts };
  doses.forEach(({ status }, index) => {
    const old = before.doses[index]?.status;
    if (!old || old === status) return;
    counts[nameOf(old)]--;
    counts[nameOf(status)]++;
  });
  return counts;
}

function moveStudent(
  child: StudentMedicineStatusItem,
  dose: Move['dose'],
  month: Date,
): StudentMedicineStatusItem {
  if (!dose) return { ...child, newRequests: child.newRequests - 1 };
  if (!dose.day || monthsApart(dose.day, month) !== 0) return child;
  const counts = { ...child.counts };
  counts[nameOf(dose.from)]--;
  counts[nameOf(dose.to)]++;
  return { ...child, counts, waitsToday: child.waitsToday && counts.waitingForUse > 0 };
}

function nameOf(status: EMedicineUsedStatus): keyof DoseCounts {
  if (status === EMedicineUsedStatus.used) return 'used';
  return status === EMedicineUsedStatus.notUse ? 'notUse' : 'waitingForUse';
}
