import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Edits, type KeptEdits } from '#service/edits.ts';
import { ServiceError, wasRefused } from '#service/error.ts';
import { Draft } from '#session/drafts.ts';
import { formatDecimalComma, readDecimal } from '#text/numbers.ts';
import type { ShownLayer } from '#ui/layers.ts';
import type { Measure, Size, StudentMeasurement } from './records';
import { fetchComparison, saveMeasurement } from './requests';

/**
 * What is typed for a child in the list of its period, or in the form on its own page. A page that
 * is opened anew finds what was not saved, and what is on its way.
 */
export function valuesTyped(app: App, where: 'list' | 'form', child: StudentMeasurement) {
  const { measurementDetailId, studentId } = child;
  const place = `measurement ${measurementDetailId} of ${studentId} in ${where}`;
  return app.drafts.keep(place, () => new ChildValues(app, child));
}

const measures: readonly Measure[] = ['height', 'weight'];

interface Way {
  /** Covers the screen meanwhile. */
  cover?: boolean;
  /** The user has been told already that it failed. */
  quiet?: boolean;
}

/** Height and weight of one child: what the service has, and what was typed over it. */
export class ChildValues {
  /** The field with the keyboard: half a number may stand in it. */
  editing: Measure | undefined = undefined;
  saving: Promise<boolean> | undefined = undefined;
  /** Why the last save failed. */
  private failure: unknown = undefined;
  /** As they were typed, until they are saved. */
  private texts: { readonly [One in Measure]?: string } = {};
  readonly #edits: Edits<Record<Measure, number | undefined>>;
  #typedOn: ShownLayer<unknown> | undefined;
  /** For the page that shows them. */
  onSaved = () => {};

  constructor(
    private readonly app: App,
    /** As the service has it. */
    public child: StudentMeasurement,
  ) {
    this.#edits = new Edits(new Draft<KeptEdits>(), () => {
      const { height, weight } = this.child;
      return { height, weight };
    });
    makeAutoObservable(this, { onSaved: false }, { autoBind: true, deep: false });
  }

  /** It was read again. */
  update(child: StudentMeasurement) {
    this.child = child;
  }

  text(measure: Measure): string {
    return this.texts[measure] ?? formatDecimalComma(this.#edits.get(measure));
  }

  type(measure: Measure, text: string) {
    this.texts = { ...this.texts, [measure]: text };
    this.#typedOn = this.app.layers.top;
    if (this.editing !== measure) this.enterValue(measure, text);
  }

  /** From here on only her keys change the field: with a colleague's value it would refuse them. */
  enter(measure: Measure) {
    this.texts = { ...this.texts, [measure]: this.text(measure) };
    this.editing = measure;
    this.#edits.enter(measure);
  }

  leave() {
    const { editing } = this;
    if (!editing) return;
    this.enterValue(editing, this.text(editing));
    this.editing = undefined;
    this.texts = {};
    // Going on to the next field is no answer to which of two values holds in the one before.
    const isOpen = measures.some((one) => one !== editing && this.othersText(one));
    if (!isOpen) void this.save();
  }

  /** An untouched value keeps all its decimals, of which the field shows one. */
  private enterValue(measure: Measure, text: string) {
    const saved = this.#edits.seen()[measure];
    const isSaved = sizeIn(text) === sizeIn(formatDecimalComma(saved));
    const value = isSaved ? saved : sizeIn(text);
    if (value !== this.#edits.get(measure)) this.#edits.set(measure, value);
  }

  /** Which values the service has not taken. */
  get failed(): readonly Measure[] {
    const { saving, editing } = this;
    return saving ? [] : this.#edits.changed.filter((one) => one !== editing);
  }

  /** What a colleague has measured since. */
  othersText(measure: Measure): string | undefined {
    return formatDecimalComma(this.#edits.othersOf(measure)) || undefined;
  }

  /** For want of a connection or of a working service. A refusal stays one until something changes. */
  get mayTryAgain(): boolean {
    const { failure } = this;
    if (!(failure instanceof ServiceError) || this.failed.length === 0) return false;
    return !wasRefused(failure);
  }

  /** How much less the child measures than in the period before. */
  decrease(measure: Measure): number {
    const { [measure]: now, old } = this.child;
    return now ? Math.max((old[measure] ?? 0) - now, 0) : 0;
  }

  /** True when the service has all. What is corrected while this runs is sent after it. */
  async save(way: Way = {}): Promise<boolean> {
    if (!this.saving && this.#edits.changed.length === 0) return true;
    this.saving ??= this.saveAll(way).finally(this.end);
    return this.saving;
  }

  /** Back to what the service has. */
  forget() {
    this.texts = {};
    this.#edits.clear();
  }

  /** Of what was typed once and left, gives up what has another value by now. */
  giveWay() {
    for (const measure of measures) {
      if (this.othersText(measure)) {
        const { [measure]: _old, ...texts } = this.texts;
        this.texts = texts;
        this.#edits.drop(measure);
      }
    }
  }

  private async saveAll({ cover = false, quiet = false }: Way): Promise<boolean> {
    const { measurementDetailId, studentId } = this.child;
    const key = `measurement ${measurementDetailId} ${studentId}`;
    const write = async () => {
      try {
        await this.#edits.save(this.readAgain, this.send);
        return true;
      } catch (error) {
        this.fail(error);
        if (quiet) return false;
        throw error;
      }
    };
    while (this.#edits.changed.length > 0) {
      const options = { key, cover, changes: ['measurements'], typedOn: this.#typedOn } as const;
      if (!(await this.app.task(write, options))) return false;
      this.onSaved();
    }
    // These values outlive the page.
    this.#typedOn = undefined;
    return true;
  }

  private fail(error: unknown) {
    this.failure = error;
  }

  private end() {
    this.saving = undefined;
  }

  private async readAgain() {
    const { Height, Weight } = await fetchComparison(this.app.service, this.child);
    this.update({ ...this.child, height: Height || undefined, weight: Weight || undefined });
  }

  private async send() {
    const { app, child } = this;
    const size = { height: this.#edits.get('height'), weight: this.#edits.get('weight') };
    const find = async () => {
      const {
        Height,
        Weight,
        MeasurementStatus: status,
      } = await fetchComparison(app.service, child);
      const isDone = isSameSize(size, { height: Height, weight: Weight });
      return isDone ? { ...child, ...size, status, isSent: false } : undefined;
    };
    const { height, weight, status, isSent } = await surely(
      () => saveMeasurement(app.service, child, size),
      find,
    );
    // Saving tells the parents nothing, whatever the reply leaves out.
    this.update({ ...this.child, height, weight, status, isSent: this.child.isSent && isSent });
    if (!this.editing) this.texts = {};
  }
}

function isSameSize(one: Size, other: Size): boolean {
  return measures.every((measure) => (one[measure] || 0) === (other[measure] || 0));
}

function sizeIn(text: string): number | undefined {
  return readDecimal(text) || undefined;
}
