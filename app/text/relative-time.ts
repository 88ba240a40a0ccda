/*
 * Words how long ago something was, in the largest unit that fits, and falls back to the plain
 * date from three full days on.
 */
import { formatDate } from './dates';
import { t } from './translate';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

export function relativeTimeText(date: Date | undefined): string {
  if (!date) return '';
  const seconds = (Date.now() - date.getTime()) / 1000;
  // A date ahead of this clock gives negative seconds and ends here, too.
  if (seconds < MINUTE) return t('a_few_second_ago');
  if (seconds < HOUR) return t('minute_ago', { time: Math.floor(seconds / MINUTE) });
  if (seconds < DAY) return t('hour_ago', { time: Math.floor(seconds / HOUR) });
  if (seconds < 3 * DAY) return t('day_ago', { time: Math.floor(seconds / DAY) });
  return formatDate(date);
}
