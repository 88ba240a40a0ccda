/*
 * Holds the two texts as observable state and derives from them what a form needs to know; while
 * either is empty, `matches` and `differs` are both false.
 */
import { makeAutoObservable } from 'mobx';
import { isStrongPassword } from '#ui/fields/password-rules.ts';

/** A new password and its repetition. */
export class NewPassword {
  text = '';
  repetition = '';

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isStrong() {
    return isStrongPassword(this.text);
  }

  get matches() {
    return this.text !== '' && this.text === this.repetition;
  }

  get differs() {
    return this.text !== '' && this.repetition !== '' && !this.matches;
  }

  change(text: string) {
    this.text = text;
  }

  changeRepetition(text: string) {
    this.repetition = text;
  }
}
