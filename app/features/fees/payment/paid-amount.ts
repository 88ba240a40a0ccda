import { makeAutoObservable } from 'mobx';
import { formatAmount, readAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { periodKey, type StudentPeriodFee, sumOf } from '../records';

/**
 * What a family pays for the chosen periods: all that is due, until something else is typed. Only
 * for a single period can that be. What was typed for one is never taken for another, nor for the
 * same one once something else is due.
 */
export class PaidAmount {
  typed: { text: string; for: string } | undefined;

  constructor(
    private readonly periods: () => readonly StudentPeriodFee[],
    typed?: PaidAmount['typed'],
  ) {
    this.typed = typed;
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isOpen(): boolean {
    return this.periods().length === 1;
  }

  get text(): string {
    return this.#typedText ?? formatAmount(this.#due);
  }

  /** Nothing while the text is no number. What is due is never rounded. */
  get value(): number | undefined {
    return this.text === formatAmount(this.#due) ? this.#due : readAmount(this.text);
  }

  /** By how much it is more or less than what is due. */
  get difference(): string | undefined {
    const more = (this.value ?? this.#due) - this.#due;
    if (more === 0) return undefined;
    const word = t(more > 0 ? 'thừa:' : 'thiếu:');
    return `${t('Số tiền ')}${word} ${formatAmount(Math.abs(more))}đ`;
  }

  type(text: string) {
    this.typed = { text, for: this.#key };
  }

  get #due(): number {
    return sumOf(this.periods(), ({ TotalRemainingAmount }) => TotalRemainingAmount);
  }

  get #typedText(): string | undefined {
    return this.isOpen && this.typed?.for === this.#key ? this.typed.text : undefined;
  }

  get #key(): string {
    const [period = {}] = this.periods();
    return `${periodKey(period)} ${period.TotalRemainingAmount}`;
  }
}
