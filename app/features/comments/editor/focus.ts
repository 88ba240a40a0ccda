import { makeAutoObservable, observableRef } from 'mobx';
import type { CriterionText } from './criterion-text';

/** In which text the cursor stands. */
export class Focus {
  field: CriterionText | undefined = undefined;
  #last: CriterionText | undefined;

  constructor() {
    makeAutoObservable(this, { field: observableRef }, { autoBind: true });
  }

  enter(field: CriterionText) {
    // Not when the cursor leaves: what stands below would move away from under the tap.
    if (this.#last !== field) this.#last?.leave();
    this.#last = field;
    this.field = field;
    void field.templates.want();
  }

  leave() {
    this.field = undefined;
  }

  /** Without a cursor the keyboard goes; it comes back where it was last. */
  toggleKeyboard(fields: readonly CriterionText[]) {
    if (this.field) return (document.activeElement as HTMLElement | null)?.blur();
    const next = this.#last ?? fields[0];
    next?.putCursor(next.selection);
  }
}
