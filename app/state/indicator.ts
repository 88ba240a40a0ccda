import { makeAutoObservable } from 'mobx';

const PATIENCE = 500;

/**
 * Whether a sign of waiting should show. Quick work shows none; once shown, it stays long enough
 * not to flicker.
 */
export class Indicator {
  visible = false;
  #working = false;
  #shownAt = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable(this);
  }

  start() {
    if (this.#working) return;
    this.#working = true;
    clearTimeout(this.#timer);
    if (!this.visible) this.#timer = setTimeout(() => this.show(true), PATIENCE);
  }

  stop() {
    if (!this.#working) return;
    this.#working = false;
    clearTimeout(this.#timer);
    const rest = this.visible ? this.#shownAt + PATIENCE - Date.now() : 0;
    if (rest > 0) this.#timer = setTimeout(() => this.show(false), rest);
    else this.show(false);
  }

  private show(visible: boolean) {
    this.visible = visible;
    this.#shownAt = Date.now();
  }
}
