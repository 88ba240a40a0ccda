import { addDays, differenceInCalendarDays, eachDayOfInterval } from 'date-fns';

export {
  addDays,
  lastDayOfMonth as endOfMonth,
  startOfDay as dateOnly,
} from 'date-fns';

const SERVER_TIME =
  /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d(?::\d\d(?:\.\d+)?)?(?:Z|[+-]\d\d:\d\d)?))?$/;

/** Where there is no date, the service may write the first one that it knows: of the year 1 or 1900. */
export function readServerTime(text = ''): Date | undefined {
  const [, day, time = '00:00'] = SERVER_TIME.exec(text) ?? [];
  const date = new Date(day ? `${day}T${time}` : Number.NaN);
  return date.getFullYear() > 1900 ? date : undefined;
}

/** Fields: yyyy yy MM M dd d HH mm ss SSS; "mmm" is the minute again, as some requests want it. */
export function formatDate(date: Date | undefined, pattern = 'dd/MM/yyyy'): string {
  if (!date) return '';
  const values: Record<string, number> = {
    y: date.getFullYear(),
    M: date.getMonth() + 1,
    d: date.getDate(),
    H: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
    S: date.getMilliseconds(),
  };
  return pattern.replace(/yyyy|yy|MM?|dd?|HH|mmm?|ss|SSS/g, (field) =>
    `${values[field.charAt(0)]}`.padStart(field.length, '0').slice(field === 'yy' ? -2 : 0),
  );
}

/** From the first to the last, where that is another day; what is absent is left out. */
export function formatDays(first: Date | undefined, last: Date | undefined): string {
  const days = [first, last].map((day) => formatDate(day)).filter(Boolean);
  return [...new Set(days)].join(' - ');
}

export function isSameDate(a: Date | undefined, b: Date | undefined): boolean {
  return !!a && !!b && daysBetween(a, b) === 0;
}

/** Calendar days, however long each of them was. */
export function daysBetween(from: Date, to: Date): number {
  return differenceInCalendarDays(to, from);
}

export function isToCome(day: Date): boolean {
  return daysBetween(new Date(), day) > 0;
}

export function coversDay(from: Date | undefined, to: Date | undefined, day: Date): boolean {
  return !!from && !!to && daysBetween(from, day) >= 0 && daysBetween(day, to) >= 0;
}

export function eachDay(from: Date, to: Date): Date[] {
  return daysBetween(from, to) < 0 ? [] : eachDayOfInterval({ start: from, end: to });
}

/** Monday is 1, Sunday 7. */
export function weekdayOf(date: Date): number {
  return date.getDay() || 7;
}

/** Monday, at the same hour. */
export function startOfWeek(date: Date): Date {
  return addDays(date, 1 - weekdayOf(date));
}

export function endOfWeek(date: Date): Date {
  return addDays(date, 7 - weekdayOf(date));
}

/** The first day of its month, or of a month so many later. */
export function startOfMonth(date: Date, later = 0): Date {
  return new Date(date.getFullYear(), date.getMonth() + later, 1);
}

export function weekdayLabel(date: Date): string {
  const weekday = weekdayOf(date);
  return weekday === 7 ? 'Chủ nhật' : `Thứ ${weekday + 1}`;
}

export function shortWeekdayLabel(date: Date): string {
  const weekday = weekdayOf(date);
  return weekday === 7 ? 'CN' : `T${weekday + 1}`;
}

export function weekdayDayLabel(date: Date): string {
  return `${weekdayLabel(date)}, ngày ${formatDate(date, 'dd/MM')}`;
}

export function weekdayDateLabel(date: Date): string {
  return `${weekdayLabel(date)}, ngày ${formatDate(date)}`;
}
