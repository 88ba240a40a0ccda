import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import { formatDecimalComma, readDecimal } from '#text/numbers.ts';
import type { Measure, Size, StudentMeasurement } from './records';
import { saveMeasurement } from './requests';

type Typed = { readonly [One in Measure]?: string | undefined };

/**
 * What is typed for a child in the list of its period, or in the form on its own page. A page that
 * is opened anew finds what was not saved, and what is on its way.
 */
export function valuesTyped(app: App, where: 'list' | 'form', child: StudentMeasurement) {
  const { measurementDetailId, studentId } = child;
  const draft = app.drafts.at<ChildValues>(
    `measurement ${measurementDetailId} of ${studentId} in ${where}`,
  );
  const values = draft.content ?? new ChildValues(app, child);
  draft.content = values;
  return values;
}

const measures: readonly Measure[] = ['height', 'weight'];

/** Height and weight of one child: what the service has, and what was typed over it. */
export class ChildValues {
  /** The field with the keyboard: half a number may stand in it. */
  editing: Measure | undefined = undefined;
  saving: Promise<boolean> | undefined = undefined;
  /** Why the last save failed. The service may have the value all the same. */
  private failure: unknown = undefined;
  private typed: Typed = {};
  /** For the page that shows them. */
  onSaved = () => {};

  constructor(
    private readonly app: App,
    /** As the service has it. */
    public child: StudentMeasurement,
  ) {
    makeAutoObservable(this, { onSaved: false }, { autoBind: true, deep: false });
  }

  /** It was read again. */
  update(child: StudentMeasurement) {
    this.child = child;
  }

  text(measure: Measure): string {
    return this.typed[measure] ?? this.savedText(measure);
  }

  type(measure: Measure, text: string) {
    this.typed = { ...this.typed, [measure]: text };
  }

  enter(measure: Measure) {
    this.editing = measure;
  }

  leave() {
    if (!this.editing) return;
    this.editing = undefined;
    // While an older value is on its way, nobody knows what the service has.
    if (!this.saving) this.dropSaved();
    void this.save();
  }

  /** What is still to be saved. */
  get unsaved(): readonly Measure[] {
    const { editing, failure, typed } = this;
    return measures.filter(
      (one) =>
        one !== editing &&
        typed[one] !== undefined &&
        (failure || sizeIn(typed[one]) !== sizeIn(this.savedText(one))),
    );
  }

  /** For want of a connection: another try may do. */
  get isUnreached(): boolean {
    return this.failure instanceof ServiceError && this.failure.kind !== 'refused';
  }

  /** Which values the service has not taken. */
  get failed(): readonly Measure[] {
    return this.saving ? [] : this.unsaved;
  }

  /** How much less the child measures than in the period before. */
  decrease(measure: Measure): number {
    const { [measure]: now, old } = this.child;
    return now ? Math.max((old[measure] ?? 0) - now, 0) : 0;
  }

  /** True when the service has all. What is corrected while this runs is sent after it. */
  async save(cover = false): Promise<boolean> {
    if (!this.saving && this.unsaved.length === 0) return true;
    this.saving ??= this.saveAll(cover).finally(this.end);
    return this.saving;
  }

  /** Back to what the service has. */
  forget() {
    this.typed = {};
  }

  private async saveAll(cover: boolean): Promise<boolean> {
    const { measurementDetailId, studentId } = this.child;
    const key = `measurement ${measurementDetailId} ${studentId}`;
    while (this.unsaved.length > 0) {
      const sent = this.typedIn(measures.filter((one) => one !== this.editing));
      const size = { ...pickSize(this.child), ...this.typedSize };
      const write = () =>
        saveMeasurement(this.app.service, this.child, size).catch((error) => this.fail(error));
      const saved = await this.app.task(write, { key, cover, changes: ['measurements'] });
      if (!saved) return false;
      this.take(saved, sent);
      this.onSaved();
    }
    this.dropSaved();
    return true;
  }

  private fail(error: unknown): never {
    this.failure = error;
    throw error;
  }

  private end() {
    this.saving = undefined;
  }

  private take(saved: StudentMeasurement, sent: Typed) {
    const { height, weight, status } = saved;
    // Saving tells the parents nothing, whatever the reply leaves out.
    const isSent = this.child.isSent && saved.isSent;
    this.child = { ...this.child, height, weight, status, isSent };
    this.failure = undefined;
    this.typed = this.typedIn(measures.filter((one) => this.typed[one] !== sent[one]));
  }

  private dropSaved() {
    const { editing, unsaved } = this;
    this.typed = this.typedIn(measures.filter((one) => one === editing || unsaved.includes(one)));
  }

  private typedIn(some: readonly Measure[]): Typed {
    return Object.fromEntries(some.map((one) => [one, this.typed[one]]));
  }

  /** An untouched value keeps all its decimals, of which the field shows one. */
  private get typedSize(): Size {
    return Object.fromEntries(this.unsaved.map((one) => [one, sizeIn(this.text(one))]));
  }

  private savedText(measure: Measure): string {
    return formatDecimalComma(this.child[measure]);
  }
}

function pickSize({ height, weight }: Size): Size {
  return { height, weight };
}

function sizeIn(text: string): number | undefined {
  return readDecimal(text) || undefined;
}
