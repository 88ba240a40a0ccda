const amountFormat = new Intl.NumberFormat('vi-VN', { maximumFractionDigits: 2 });

export function formatAmount(amount: number): string {
  return amountFormat.format(amount);
}

export function readAmount(typed: string): number | undefined {
  const digits = typed.replaceAll('.', '').replace(',', '.') || '0';
  return /^\d+(\.\d+)?$/.test(digits) ? Number(digits) : undefined;
}

/** What an amount field shows after each key. A last zero stays, or "12,05" could never be typed. */
export function formatTypedAmount(typed: string): string {
  const amount = readAmount(typed);
  return amount === undefined || /,\d?0$/.test(typed) ? typed : formatAmount(amount);
}

/** A measured value; 0 stands for "not measured" and shows nothing. */
export function formatDecimalComma(value?: number): string {
  if (!value) return '';
  const text = value.toFixed(1);
  const whole = Math.trunc(value);
  return Number(text) === whole ? `${whole}` : text.replace('.', ',');
}

export function twoDigitText(value: number): string {
  return value === 0 ? '0' : `${value}`.padStart(2, '0');
}
