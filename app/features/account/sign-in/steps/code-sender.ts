/** How long typing over a full row may rest before the code in it is taken for the next one. */
const PAUSE = 700;

/**
 * Sends a one-time code by itself: at once when its row becomes full, and after a pause when a full
 * row is typed over, since each digit of a correction makes another whole code. What is corrected
 * while a code is on its way follows it, unless that one was right.
 */
export class CodeSender {
  readonly #send: (code: string) => Promise<boolean>;
  #pause: ReturnType<typeof setTimeout> | undefined;
  #next: string | undefined;
  #sending = false;

  constructor(send: (code: string) => Promise<boolean>) {
    this.#send = send;
  }

  /** The digits in the row have changed. */
  change(before: string, now: string, length: number) {
    this.stop();
    if (now.length < length) return;
    if (before.length < length) void this.#submit(now);
    else this.#pause = setTimeout(() => this.#submit(now), PAUSE);
  }

  /** Sends nothing more. */
  stop() {
    clearTimeout(this.#pause);
    this.#next = undefined;
  }

  async #submit(code: string) {
    this.#next = code;
    if (this.#sending) return;
    this.#sending = true;
    while (this.#next !== undefined) {
      const newest = this.#next;
      this.#next = undefined;
      if (await this.#send(newest)) this.stop();
    }
    this.#sending = false;
  }
}
