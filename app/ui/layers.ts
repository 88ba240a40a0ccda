import { makeAutoObservable, observableRef } from 'mobx';
import type { ReactNode } from 'react';

/** Something that lies over what was there before: a page, a sheet, a dialog. */
export interface Layer<Result = void> {
  readonly id: number;
  /** False once it is closing; it stays in the stack until its view has moved out of sight. */
  readonly open: boolean;
  /** Closes it with the result that its opener waits for. */
  close(result?: Result): void;
  /** Called by its view when it is out of sight. */
  remove(): void;
}

/** With what only those need to know who draw it. */
export interface ShownLayer<Result = void> extends Layer<Result> {
  /** Counts what was typed, ticked or photographed on it and isn't saved yet. */
  unsaved: number;
  /** Called by its view when it shows what one can tap. */
  appear(): void;
}

interface StackedLayer extends ShownLayer<unknown> {
  open: boolean;
  /** What was entered was given up there, as when a camera looks again. */
  wasEmptied: boolean;
  content: ReactNode;
  mayClose: () => boolean | Promise<boolean>;
}

/** All that is open, from the bottom to the top. Going back closes the topmost layer first. */
export class Layers {
  stack: readonly StackedLayer[] = [];
  /** Grows whenever something else has come to lie under the thumb. */
  scene = 0;
  #lastId = 0;
  /** What runs under the cover goes on from the layer on top. */
  readonly #isCovered: () => boolean;

  constructor(isCovered = () => false) {
    this.#isCovered = isCovered;
    makeAutoObservable(this, { stack: observableRef }, { autoBind: true });
  }

  get top(): StackedLayer | undefined {
    return this.stack.findLast((layer) => layer.open);
  }

  get openCount(): number {
    return this.stack.filter((layer) => layer.open).length;
  }

  /** Something was entered on what lies on top. */
  noteEntry() {
    if (this.top) this.top.unsaved++;
  }

  /** What was entered there is given up, or saved so that the next can begin. */
  forgetEntries(layer = this.top) {
    if (layer) Object.assign(layer, { unsaved: 0, wasEmptied: true });
  }

  /**
   * Shows something on top; resolves with what it is closed with. `mayClose` is asked when the
   * user goes back; false keeps the layer.
   */
  show<Result = void>(
    content: (layer: ShownLayer<Result>) => ReactNode,
    mayClose: () => boolean | Promise<boolean> = () => true,
  ): Promise<Result | undefined> {
    return new Promise((settle) => {
      const layer: StackedLayer = makeAutoObservable(
        {
          id: ++this.#lastId,
          open: true,
          unsaved: 0,
          wasEmptied: false,
          content: undefined as ReactNode,
          mayClose: () => !this.#isCovered() && mayClose(),
          close: (result?: unknown) => {
            if (!layer.open) return;
            layer.open = false;
            this.scene++;
            settle(result as Result | undefined);
          },
          remove: () => this.remove(layer.id),
          appear: () => {
            this.scene++;
          },
        },
        { content: observableRef, mayClose: false },
      );
      layer.content = content(layer as ShownLayer<Result>);
      this.stack = [...this.stack, layer];
    });
  }

  /** The user goes back. False when the topmost layer stays. */
  async back(): Promise<boolean> {
    const { top } = this;
    if (!top || !(await top.mayClose())) return false;
    top.close();
    return true;
  }

  private remove(id: number) {
    this.stack = this.stack.filter((layer) => layer.id !== id);
  }
}
