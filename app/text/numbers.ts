let amountFormat: Intl.NumberFormat | undefined;

export function formatAmount(amount: number): string {
  // Made when first needed: it would hold up the start of a cheap phone.
  amountFormat ??= new Intl.NumberFormat('vi-VN', { maximumFractionDigits: 2 });
  return amountFormat.format(amount);
}

export function readAmount(typed: string): number | undefined {
  const digits = typed.replaceAll('.', '').replace(',', '.') || '0';
  return /^\d+(\.\d{1,2})?$/.test(digits) ? Number(digits) : undefined;
}

/**
 * What an amount field shows after each key. A last zero stays, or "12,05" could never be typed; so
 * do first ones behind the cursor, or "1.000" could never become "2.000".
 */
export function formatTypedAmount(typed: string, cursor = typed.length): string {
  const amount = readAmount(typed);
  if (amount === undefined || /,\d?0$/.test(typed)) return typed;
  const lacksFirst = cursor === 0 && /^\.?0[\d.]/.test(typed);
  return lacksFirst ? typed.replace(/^\./, '') : formatAmount(amount);
}

/**
 * A copied amount without what stands around it. Blanks and units inside stay: two amounts would else
 * read as one. A last dot is a sign of thousands only before three digits; cents of 0 go.
 */
export function withoutUnit(copied: string): string {
  return copied
    .trim()
    .replace(/\s+/g, ' ')
    .replace(/( |₫|(vn)?[dđ](ồng)?)+$/i, '')
    .replace(/^([\d.]+)\.(\d\d?|\d{4,})$/, '$1,$2')
    .replace(/^([\d.]+),00?$/, '$1');
}

/** Where the cursor stands in the formatted amount: behind the same digit. */
export function cursorInAmount(typed: string, cursor: number, shown: string): number {
  if (cursor === typed.length) return shown.length;
  let digits = typed.slice(0, cursor).replaceAll('.', '').length;
  let place = 0;
  while (digits > 0 && place < shown.length) if (shown[place++] !== '.') digits--;
  return place;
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

/** What the field of a measured value shows after each key: one digit at most behind the comma. */
export function formatTypedDecimal(typed: string, before: string): string {
  const text = typed.replace(/[^\d.,]/g, '').replaceAll('.', ',');
  if (text === ',') return '0,';
  return /^\d*(,\d?)?$/.test(text) ? text : before;
}

export function readDecimal(typed: string): number | undefined {
  const value = Number.parseFloat(typed.replace(',', '.'));
  return Number.isNaN(value) ? undefined : value;
}
