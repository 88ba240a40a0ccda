import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { dateOnly, followToday, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { Tone } from '#ui/tone.ts';
import { receiveRequest, recordDose } from '../actions';
import { askToRecord, chooseResult } from '../ask';
import { outcomes, type RecordedStatus } from '../outcomes';
import {
  doseNumber,
  EMedicineUsedStatus,
  type MedicineDose,
  type MedicineRequest,
} from '../records';
import { fetchMedicineOfDay } from '../requests';
import { type AsRead, medicineResults } from '../results';
import type { Choice } from './choice';

const { waitingForUse, notUse, used } = EMedicineUsedStatus;
const ORDER = [waitingForUse, used, notUse] as const;

/** A request as a row shows it: with its one dose of the day. */
export interface DayRow {
  request: MedicineRequest;
  dose: MedicineDose;
  /** Which of several doses of the same request and day. */
  number: number | undefined;
}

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
  private folded: readonly DayGroup['name'][] = [];
  readonly loaded: Loader<{ classroomId: string; date: Date }, AsRead<MedicineRequest[]>>;
  #loadedOn: Date | undefined;

  constructor(
    private readonly app: App,
    private readonly choice: Choice,
  ) {
    this.loaded = new Loader((query, signal) =>
      medicineResults(app).reading(fetchMedicineOfDay(app.service, query, signal)),
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async load(): Promise<void> {
    this.date = followToday(this.date, this.#loadedOn);
    this.#loadedOn = new Date();
    const { classroomId } = this.choice;
    if (classroomId) await this.loaded.load({ classroomId, date: dateOnly(this.date) });
  }

  show(date: Date) {
    this.date = date;
    this.filter = 0;
    return this.load();
  }

  get isToday(): boolean {
    return isSameDate(this.date, new Date());
  }

  private get rows(): DayRow[] {
    if (!this.loaded.value) return [];
    const requests = medicineResults(this.app)
      .requests(this.loaded.value)
      .filter(({ child }) => this.choice.includes(child));
    return requests.flatMap((request) => {
      const [dose] = request.doses;
      if (!dose) return [];
      const same = requests.filter(({ id }) => id === request.id).flatMap(({ doses }) => doses);
      return { request, dose, number: doseNumber(dose, same) };
    });
  }

  /** Each once: it is received as a whole, however many doses it has. */
  private get newRows(): DayRow[] {
    const { rows } = this;
    const isFirst = ({ request }: DayRow, place: number) =>
      rows.findIndex((other) => other.request.id === request.id) === place;
    return rows.filter((row, place) => !row.request.isReceived && isFirst(row, place));
  }

  rowsOf(status: EMedicineUsedStatus): DayRow[] {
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
    return [
      ...(newRows.length > 0 ? [{ ...newTitle, count: newRows.length }, ...newRows] : []),
      ...(groups.length > 0 ? [dayTitle, 'filter' as const] : []),
      ...groups.flatMap(({ name, rows }): DayLine[] => {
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
    await this.load();
  }

  async give(row: DayRow, status: RecordedStatus): Promise<void> {
    if (await this.isOutdated(row)) return;
    // A colleague may have recorded it since the list was read.
    void this.load();
    if (!(await askToRecord(this.app, row.request, status))) return;
    const now = this.rows.find(({ dose }) => dose.id === row.dose.id)?.dose ?? row.dose;
    if (now.status === waitingForUse) return this.record(row, status);
    const name = now.takenBy?.fullName ?? t('Giáo viên');
    // As an error, it takes the place of any other message.
    this.app.toasts.show('error', `${name} đã ghi nhận: ${t(outcomes[now.status].title)}`);
  }

  async changeResult(row: DayRow): Promise<void> {
    const status = await chooseResult(this.app, row.dose);
    if (status) await this.record(row, status);
  }

  private async record({ request, dose }: DayRow, status: EMedicineUsedStatus) {
    await recordDose(this.app, request, dose, status);
    await this.load();
  }

  /**
   * Past midnight a list of "today" has yesterday's doses: a result meant for today's would leave
   * that one open.
   */
  private async isOutdated({ request, dose }: DayRow): Promise<boolean> {
    if (isSameDate(followToday(this.date, this.#loadedOn), this.date)) {
      if (dose.id) return false;
      await this.open(request);
    } else await this.load();
    return true;
  }

  async open(request: MedicineRequest, argumentComment = false): Promise<void> {
    const args = { argumentMedicine: request, argumentComment };
    await this.app.navigator.open('/medicineDetail', args);
  }
}
