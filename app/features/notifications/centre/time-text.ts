/*
 * Words the age of a date, or the date itself once it is older.
 */
import { differenceInHours, differenceInMinutes } from 'date-fns';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';

/** How long ago it was; after a whole day, when. */
export function timeText(date: Date | undefined, now = new Date()): string {
  if (!date) return '';
  const minutes = differenceInMinutes(now, date);
  const hours = differenceInHours(now, date);
  // A date still to come gives negative minutes and ends here too.
  if (minutes < 1) return t('Vừa xong');
  if (hours < 1) return `${minutes} phút trước`;
  // Hours are cut to whole ones: 24 h 59 min is still 24, 25 h shows the date.
  return hours > 24 ? formatDate(date, 'HH:mm dd/MM/yyyy') : `${hours} giờ trước`;
}
