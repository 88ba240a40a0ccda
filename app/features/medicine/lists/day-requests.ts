/*
 * Holds the day that shows, the filter and the folded groups, and turns what was loaded for that
 * day into the lines of a list. Loaded requests pass through the results kept on the device and
 * the chosen children, become one row per dose, and are then split into new ones and those
 * received, by status. Writing goes the other way: a row is received or given a result, and then
 * everything that shows it is read again through the callback from the owner.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import type { AsRead } from '#state/own-writes.ts';
import { dateOnly, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { Tone } from '#ui/tone.ts';
import { receiveRequest, recordDose } from '../actions';
import { askToRecord, chooseResult } from '../ask';
import { outcomes, type RecordedStatus } from '../outcomes';
import { type DayRow, EMedicineUsedStatus, inPlace, type MedicineRequest } from '../records';
import { fetchMedicineOfDay } from '../requests';
import { medicineResults } from '../results';
import type { Choice } from './choice';

const { waitingForUse, notUse, used } = EMedicineUsedStatus;
/**
 * The order in which the groups stand in the list.
 */
const ORDER = [waitingForUse, used, notUse] as const;

export interface DayGroup {
  name: EMedicineUsedStatus | 'new' | 'day';
  title: string;
  count?: number;
  tone?: Tone;
  /** Whether its rows show; absent where it doesn't fold. */
  open?: boolean;
}

export type DayLine = DayGroup | 'filter' | DayRow;

/** The requests of a day, by how far they got. */
export class DayRequests {
  date = new Date();
  /** 0 for all. */
  filter: EMedicineUsedStatus | 0 = 0;
  /**
   * Names of the closed groups, so a group is open until it is tapped. Another day leaves them as
   * they are, unlike the filter.
   */
  private folded: readonly DayGroup['name'][] = [];
  readonly loaded: Loader<{ classroomId: string; date: Date }, AsRead<MedicineRequest[]>>;

  constructor(
    private readonly app: App,
    private readonly choice: Choice,
    /** Reads all that shows what was written here. */
    private readonly readAgain: () => Promise<void>,
  ) {
    this.loaded = new Loader((query, signal) =>
      medicineResults(app).reading(fetchMedicineOfDay(app.service, query, signal)),
    );
    // Bound methods can be handed to components bare, as `filterBy` is. Without deep conversion
    // the fields are tracked by reference, so an array has to be replaced rather than changed in
    // place.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async load(): Promise<void> {
    // Without a class there is nothing to ask for, and the loader stays as it is.
    const { classroomId } = this.choice;
    if (classroomId) await this.loaded.load({ classroomId, date: dateOnly(this.date) });
  }

  show(date: Date) {
    // The date and the filter are set before loading, because `load` reads the date from here.
    this.date = date;
    this.filter = 0;
    return this.load();
  }

  get isToday(): boolean {
    return isSameDate(this.date, new Date());
  }

  private get rows(): DayRow[] {
    if (!this.loaded.value) return [];
    return medicineResults(this.app)
      .requests(this.loaded.value)
      .filter(({ child }) => this.choice.includes(child))
      .flatMap((request) => inPlace(request.doses).map((dose) => ({ request, dose })));
  }

  /** Each once: it is received as a whole, however many doses it has. */
  private get newRows(): DayRow[] {
    // A request with two doses has two rows, and the one holding its first dose stands for both.
    // The comparison is by identity, so `inPlace` has to hand out the same dose objects on each
    // call.
    return this.rows.filter(
      ({ request, dose }) => !request.isReceived && dose === inPlace(request.doses)[0],
    );
  }

  rowsOf(status: EMedicineUsedStatus): DayRow[] {
    // Rows of requests not yet received are left out whatever the status of their doses; those
    // belong to `newRows`.
    return this.rows.filter(({ request, dose }) => request.isReceived && dose.status === status);
  }

  /** New requests stand on top, whatever the filter. */
  get lines(): DayLine[] {
    const { newRows } = this;
    const groups = ORDER.map((name) => ({ name, rows: this.rowsOf(name) })).filter(
      ({ rows }) => rows.length > 0,
    );
    const newTitle = { name: 'new', title: t('Chờ tiếp nhận'), tone: 'danger' } as const;
    const dayTitle = { name: 'day', title: t('Đơn dặn thuốc trong ngày') } as const;
    // With 2 new requests and 3 waiting doses this gives 9 lines: a head and 2 rows, the head of
    // the day, the filter, then a head and 3 rows. Folding the last group leaves 6. With no rows
    // at all the result is empty, which lets the list show its empty state.
    return [
      ...(newRows.length > 0 ? [{ ...newTitle, count: newRows.length }, ...newRows] : []),
      ...(groups.length > 0 ? [dayTitle, 'filter' as const] : []),
      ...groups.flatMap(({ name, rows }): DayLine[] => {
        // Under a filter the rows come without a head, and a fold does not hide them, as there
        // would be no head to open it again.
        if (this.filter !== 0) return this.filter === name ? rows : [];
        const open = !this.folded.includes(name);
        const { title, tone } = outcomes[name];
        const group = { name, title: t(title), tone, count: rows.length, open };
        return open ? [group, ...rows] : [group];
      }),
    ];
  }

  filterBy(filter: DayRequests['filter']) {
    this.filter = filter;
  }

  fold(name: DayGroup['name']) {
    this.folded = this.folded.includes(name)
      ? this.folded.filter((other) => other !== name)
      : [...this.folded, name];
  }

  async receive({ request }: DayRow): Promise<void> {
    await receiveRequest(this.app, request);
    await this.readAgain();
  }

  async give(row: DayRow, status: RecordedStatus): Promise<void> {
    // A dose without an id can't be recorded from here, so the request opens instead.
    if (!row.dose.id) return this.open(row.request);
    // The question tells what colleagues have recorded since the list was read.
    void this.load();
    // Looked up on each call, so the question sees what the load started above has brought in. If
    // the dose has left the list, the tapped row stands in.
    const current = () => this.rows.find(({ dose }) => dose.id === row.dose.id) ?? row;
    if (await askToRecord(this.app, current, status)) await this.record(row, status);
  }

  async changeResult(row: DayRow): Promise<void> {
    if (!row.dose.id) return this.open(row.request);
    // No choice gives nothing, and then nothing is written. Taking a result back is a choice like
    // the others, which is why `record` accepts the waiting status too.
    const status = await chooseResult(this.app, row.dose);
    if (status) await this.record(row, status);
  }

  private async record({ request, dose }: DayRow, status: EMedicineUsedStatus) {
    // The write is awaited before reading again, so that the lists don't fetch the state from
    // before it.
    await recordDose(this.app, request, dose, status);
    await this.readAgain();
  }

  async open(request: MedicineRequest, argumentComment = false): Promise<void> {
    const args = { argumentMedicine: request, argumentComment };
    await this.app.navigator.open('/medicineDetail', args);
  }
}
