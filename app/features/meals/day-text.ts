/*
 * Formats a date, with the translated word for today before today's own.
 */
import { isToday } from '#shell/today.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';

export function dayText(date: Date): string {
  const day = formatDate(date);
  return isToday(date) ? `${t('Hôm nay')}, ${day}` : day;
}
