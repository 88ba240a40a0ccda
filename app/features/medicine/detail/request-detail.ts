import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Talk } from '#features/messages/thread/talk.ts';
import { leaveGone } from '#shell/gone.tsx';
import { Loader } from '#state/loader.ts';
import type { AsRead } from '#state/own-writes.ts';
import type { Source } from '#state/reading.ts';
import { isSameDate } from '#text/dates.ts';
import type { Layer } from '#ui/layers.ts';
import { logMedicine, receiveRequest, recordDose } from '../actions';
import { chooseResult } from '../ask';
import { EMedicineUsedStatus, type MedicineDose, type MedicineRequest } from '../records';
import { fetchMedicineRequest } from '../requests';
import { medicineResults } from '../results';
import { medicineAnswers } from './answers';

export interface MedicineDetailArgs {
  /** As far as it is known: from a notification, only its id. */
  argumentMedicine: Partial<MedicineRequest> & { id: string };
  /** Opened to write an answer at once. */
  argumentComment?: boolean;
}

/** One request with its doses, and what staff and parents say about it. */
export class RequestDetail {
  /** Empty once the parents have taken it back. */
  readonly loaded: Loader<string, AsRead<readonly MedicineRequest[]>>;
  readonly talk: Talk;
  today = new Date();

  constructor(
    readonly app: App,
    private readonly args: MedicineDetailArgs,
    private readonly page: Layer<unknown>,
  ) {
    this.loaded = new Loader((id, signal) =>
      medicineResults(app).reading(
        fetchMedicineRequest(app.service, id, signal).then((request) => (request ? [request] : [])),
      ),
    );
    const about = () => this.request ?? args.argumentMedicine;
    const requests = medicineAnswers(app, args.argumentMedicine.id, about);
    this.talk = new Talk(app, requests, { feature: 'Dặn thuốc' });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async start() {
    logMedicine(this.app, 'Xem chi tiết');
    await this.refresh();
    if (this.args.argumentComment && this.page.open) this.talk.composer.open();
  }

  async refresh(): Promise<void> {
    const { id } = this.args.argumentMedicine;
    this.today = new Date();
    await Promise.all([this.loaded.load(id).then(this.leaveIfWithdrawn), this.talk.answers.load()]);
  }

  /** Absent until it has been read: only then all of its doses are known. */
  get request(): MedicineRequest | undefined {
    const { value } = this.loaded;
    return value && medicineResults(this.app).requests(value)[0];
  }

  get source(): Source {
    return this.request ? this.talk.sourceBelow(this.loaded, this.refresh) : this.loaded;
  }

  /** The only dose, whatever its day, else those of today. */
  get currentDoses(): readonly MedicineDose[] {
    if (!this.request?.isReceived) return [];
    const { today } = this;
    const { doses } = this.request;
    return doses.length === 1 ? doses : doses.filter(({ day }) => isSameDate(day, today));
  }

  get isDone(): boolean {
    const { waitingForUse } = EMedicineUsedStatus;
    return !!this.request?.doses.every(({ status }) => status !== waitingForUse);
  }

  async receive(): Promise<void> {
    if (!this.request) return;
    await receiveRequest(this.app, this.request);
    await this.refresh();
  }

  async record(dose: MedicineDose, status: EMedicineUsedStatus): Promise<void> {
    if (!this.request) return;
    // Past midnight a dose that reads "today" is yesterday's.
    const isOutdated = isSameDate(dose.day, this.today) && !isSameDate(dose.day, new Date());
    if (!isOutdated) await recordDose(this.app, this.request, dose, status);
    await this.refresh();
  }

  async changeResult(dose: MedicineDose): Promise<void> {
    const status = await chooseResult(this.app, dose);
    if (status) await this.record(dose, status);
  }

  /** Told once; from then on no list shows it. */
  private leaveIfWithdrawn() {
    if (this.loaded.value?.value.length !== 0) return;
    const { app, args, page } = this;
    medicineResults(app).withdraw(args.argumentMedicine.id);
    const title = 'Không thể xem đơn';
    leaveGone({ app, page, topic: 'medicine', title, text: 'Phụ huynh đã thu hồi đơn dặn thuốc' });
  }
}
