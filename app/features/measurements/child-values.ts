import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { ServiceError } from '#service/error.ts';
import type { Draft } from '#session/drafts.ts';
import { formatDecimalComma, readDecimal } from '#text/numbers.ts';
import type { Measure, Size, StudentMeasurement } from './records';
import { saveMeasurement } from './requests';

type Typed = { readonly [One in Measure]?: string };

/** What was typed for a child in the list of its period. */
export function typedInList(app: App, child: StudentMeasurement): Draft<Typed> {
  return app.drafts.at(`measurement ${child.measurementDetailId} ${child.studentId}`);
}

/** What was typed for a child on its own page, and not confirmed. */
export function typedInForm(app: App, child: StudentMeasurement): Draft<Typed> {
  return app.drafts.at(`measurement form ${child.measurementDetailId} ${child.studentId}`);
}

const measures: readonly Measure[] = ['height', 'weight'];

/**
 * Height and weight of one child: what the service has, and what was typed over it. That stays a
 * draft until the service has it, also when the page is left meanwhile.
 */
export class ChildValues {
  /** The field with the keyboard: half a number may stand in it. */
  editing: Measure | undefined = undefined;
  saving: Promise<boolean> | undefined = undefined;
  /** For want of a connection: another try may do. */
  unreached = false;

  constructor(
    private readonly app: App,
    /** As the service has it. */
    public child: StudentMeasurement,
    private readonly typed: Draft<Typed>,
    private readonly onSaved: () => void,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** It was read again. */
  update(child: StudentMeasurement) {
    this.child = child;
  }

  text(measure: Measure): string {
    return this.typed.content?.[measure] ?? this.savedText(measure);
  }

  type(measure: Measure, text: string) {
    this.typed.content = { ...this.typed.content, [measure]: text };
  }

  enter(measure: Measure) {
    this.editing = measure;
  }

  leave() {
    if (!this.editing) return;
    this.editing = undefined;
    this.keepTyped(this.unsaved);
    void this.save();
  }

  /** What is still to be saved. */
  get unsaved(): readonly Measure[] {
    return measures.filter(
      (measure) =>
        measure !== this.editing && sizeIn(this.text(measure)) !== sizeIn(this.savedText(measure)),
    );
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
    this.typed.content = undefined;
  }

  private async saveAll(cover: boolean): Promise<boolean> {
    const { measurementDetailId, studentId } = this.child;
    const key = `measurement ${measurementDetailId} ${studentId}`;
    while (this.unsaved.length > 0) {
      const sent = this.typed.content;
      const size = { ...pickSize(this.child), ...this.typedSize };
      const write = () =>
        saveMeasurement(this.app.service, this.child, size).catch((error) => this.fail(error));
      const saved = await this.app.task(write, { key, cover, changes: ['measurements'] });
      if (!saved) return false;
      this.take(saved, sent);
      this.onSaved();
    }
    return true;
  }

  private fail(error: unknown): never {
    this.unreached = error instanceof ServiceError && error.kind === 'unreachable';
    throw error;
  }

  private end() {
    this.saving = undefined;
  }

  private take(saved: StudentMeasurement, sent: Typed = {}) {
    const { height, weight, status, isSent } = saved;
    this.child = { ...this.child, height, weight, status, isSent };
    this.unreached = false;
    const typed = this.typed.content ?? {};
    this.keepTyped(measures.filter((one) => one === this.editing || typed[one] !== sent[one]));
  }

  private keepTyped(kept: readonly Measure[]) {
    const typed = this.typed.content ?? {};
    this.typed.content = Object.fromEntries(kept.map((one) => [one, typed[one]]));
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
