import { compareStructural as isSame, makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { readOrLeave } from '#shell/gone.tsx';
import { Loader } from '#state/loader.ts';
import { formatNameWithDetail, sortByGivenName } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { ask } from '#ui/overlays/confirm.tsx';
import { type ChildValues, valuesTyped } from '../child-values';
import { logMeasurements } from '../log-measurements';
import type { MeasurementPeriod, StudentMeasurement } from '../records';
import { fetchPeriodChildren, sendResults } from '../requests';
import { askToSend } from './ask-to-send';

export interface PeriodArgs {
  measurementPeriod: MeasurementPeriod;
}

export interface ChildRow {
  values: ChildValues;
  /** How many of its two values the child had when the list was read: cards keep their place while others are typed. */
  known: number;
}

export type ChildFilter = 'all' | 'measured' | 'notMeasured';

type Sizes = readonly (number | undefined)[];

const isShown: Record<ChildFilter, (row: ChildRow) => boolean> = {
  all: () => true,
  measured: ({ known }) => known > 0,
  notMeasured: ({ known }) => known === 0,
};

/** On a dead line she needn't wait for the end before she is told. */
const LONGEST_WAIT = 5000;

/** The children of a class, whose height and weight are typed one after the other. */
export class PeriodChildren {
  readonly children: Loader<MeasurementPeriod, readonly ChildRow[]>;
  filter: ChildFilter = 'all';
  /** All values as they were when the parents got them, until another one is saved here. */
  private sent: Sizes | undefined = undefined;

  constructor(
    readonly app: App,
    readonly args: PeriodArgs,
    private readonly page: Layer<unknown>,
  ) {
    this.children = new Loader((period, signal) => this.read(period, signal));
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  async start() {
    logMeasurements(this.app, 'Xem');
    await this.refresh();
    // What could not be saved when the page was last open.
    await this.settle();
  }

  refresh() {
    return this.children.load(this.args.measurementPeriod);
  }

  get rows(): readonly ChildRow[] {
    return this.all.filter(isShown[this.filter]).toSorted((a, b) => a.known - b.known);
  }

  count(filter: ChildFilter): number {
    return this.all.filter(isShown[filter]).length;
  }

  show(filter: ChildFilter) {
    this.filter = filter;
    return this.refresh();
  }

  open({ child }: ChildValues) {
    return this.app.navigator.open('/measurement-detail-page', {
      argumentPeriod: this.args.measurementPeriod,
      argumentStudent: child,
      argumentStudentList: this.all.map(({ values }) => values.child),
    });
  }

  /** Where the cursor is: the keyboard then has the place below the list. */
  get typing(): { isFirst: boolean; isLast: boolean } | undefined {
    const { rows } = this;
    const at = rows.findIndex(({ values }) => values.editing);
    const measure = rows[at]?.values.editing;
    if (!measure) return undefined;
    return {
      isFirst: at === 0 && measure === 'height',
      isLast: at === rows.length - 1 && measure === 'weight',
    };
  }

  get maySend(): boolean {
    return this.all.some(({ values }) => !values.child.isSent);
  }

  /** The parents know all that is known here. */
  get justSent(): boolean {
    return isSame(this.sent, this.sizes);
  }

  private get sizes(): Sizes {
    return this.all.flatMap(({ values: { child } }) => [child.height, child.weight]);
  }

  async send() {
    const { app } = this;
    const { measurementPeriod: period } = this.args;
    const prepare = async () => {
      const isSaved = await this.saveAll();
      // A colleague measures the same class.
      await this.refresh();
      return isSaved && this.page.open;
    };
    if (!(await app.task(prepare))) return;
    const missing = this.all.filter(({ values }) => knownValues(values.child) < 2).length;
    if (!(await askToSend(app.layers, missing))) return;
    const isSent = async () => {
      const children = await fetchPeriodChildren(app.service, period);
      return children.every((child) => child.isSent || !knownValues(child));
    };
    const { sizes } = this;
    const send = (entry: Entry) => sendResults(app.service, period, entry).then(() => true);
    const { attempt } = app.drafts.at(`results of ${period.MeasurementPeriodId}`);
    const work = () => attempt.add(sizes, send, isSent);
    if (!(await app.task(work, { changes: ['measurements'] }))) return;
    this.keepSent(sizes);
    const name = period.MeasurementPeriodName ?? '';
    app.toasts.show('success', t('measurement_sent_success', { name }));
    await this.refresh();
  }

  private get all(): readonly ChildRow[] {
    return this.children.value ?? [];
  }

  private keepSent(sizes: Sizes) {
    this.sent = sizes;
  }

  /** True when she may leave: nothing of what she has typed waits, or she knows of whom. */
  async mayClose(): Promise<boolean> {
    const { app } = this;
    // The phone's back leaves the cursor where it is.
    for (const { values } of this.all) values.leave();
    const patience = new Promise((end) => setTimeout(end, LONGEST_WAIT));
    await app.task(() => Promise.race([this.settle(), patience]), { key: 'leaving', cover: true });
    const names = this.all.flatMap(({ values: { child, failed, saving } }) =>
      failed.length > 0 || saving ? formatNameWithDetail(child.fullName, child.nickName) : [],
    );
    if (names.length === 0) return true;
    const triesAgain = await ask(app.layers, {
      title: 'Số đo chưa được lưu',
      message: `Chưa lưu được số đo của: ${names.join(', ')}`,
      yes: 'Thử lại',
      no: 'Thoát',
    });
    if (triesAgain && (await this.saveAll())) return true;
    return triesAgain === false;
  }

  /** What is being saved has ended, and what had no answer was tried once more. */
  private settle() {
    return Promise.all(
      this.all.map(({ values }) =>
        values.mayTryAgain ? values.save({ quiet: true }) : values.saving,
      ),
    );
  }

  /** The reply would not have what is still being saved, and take its place. */
  private async read(period: MeasurementPeriod, signal: AbortSignal): Promise<ChildRow[]> {
    await this.settle();
    const { app, page } = this;
    const reading = fetchPeriodChildren(app.service, period, signal);
    const title = t('Đợt cân đo đã bị xóa');
    const children = await readOrLeave(reading, { app, page, topic: 'measurements', title });
    signal.throwIfAborted();
    // The field in which she is typing must not move away under her fingers.
    const places = new Map(this.typing && this.all.map(({ values, known }) => [values, known]));
    return sortByGivenName(children, ({ fullName }) => fullName).map((child) => {
      const values = this.valuesOf(child);
      return { values, known: places.get(values) ?? knownValues(child) };
    });
  }

  private valuesOf(child: StudentMeasurement): ChildValues {
    const values = valuesTyped(this.app, 'list', child);
    values.update(child);
    values.onSaved = this.onSaved;
    return values;
  }

  private async saveAll(): Promise<boolean> {
    const saved = await Promise.all(this.all.map(({ values }) => values.save()));
    return saved.every(Boolean);
  }

  private onSaved() {
    this.sent = undefined;
    // A list that is being read may not have it.
    this.children.change((rows) => rows);
    // The connection is back: one by one, what had to wait for it.
    void this.all.find(({ values }) => values.mayTryAgain)?.values.save({ quiet: true });
  }
}

function knownValues({ height, weight }: StudentMeasurement): number {
  return Number(!!height) + Number(!!weight);
}
