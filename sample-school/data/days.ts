import { format, isValid, parse, startOfDay } from 'date-fns';
import { refusal } from '../service/refusal';

/** A calendar day, such as 2025-09-05: texts that compare and sort as the days do. */
export type Day = string;

const FORMS = ['yyyy-MM-dd', 'M-d-yyyy', 'M/d/yyyy'];

export function dayOf(date: Date): Day {
  return format(date, 'yyyy-MM-dd');
}

export function dateOf(day: Day): Date {
  return parse(day, 'yyyy-MM-dd', 0);
}

/** A date and time as the service writes them: local, without a zone. */
export function timeText(date: Date): string {
  return format(date, "yyyy-MM-dd'T'HH:mm:ss");
}

/** Today's have come already, however early it is: what is planned for later came in the night. */
export function sentBefore(now: Date, planned: Date): Date {
  return planned > now ? startOfDay(now) : planned;
}

/** The day in a request, in any of the forms that the service reads. */
export function readDay(text: string | null | undefined): Day {
  const [first = ''] = (text ?? '').split(/[T ]/);
  const date = FORMS.map((form) => parse(first, form, 0)).find(isValid);
  if (!date) throw refusal(400, `Not a date: "${text}"`);
  return dayOf(date);
}
