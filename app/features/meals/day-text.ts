import { formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';

export function dayText(date: Date): string {
  const day = formatDate(date);
  return isSameDate(date, new Date()) ? `${t('Hôm nay')}, ${day}` : day;
}
