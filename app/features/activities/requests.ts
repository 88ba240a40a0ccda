/*
 * Asks the service for the activities of one class on one date and reads the reply as a list of
 * Activity; the signal lets the caller abort.
 */
import { TIME_IN_SECONDS } from '#service/date-forms.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { formatDate } from '#text/dates.ts';
import { Activity } from './records';

export interface ClassDay {
  /**
   * ActivityPlan stops before the request when this is missing.
   */
  classroomId: string | undefined;
  date: Date;
}

export function fetchActivities(
  service: Service,
  { classroomId, date }: ClassDay,
  signal: AbortSignal,
): Promise<Activity[]> {
  return service.ask('business', 'teacher-mobile/activitys/list-by-date', {
    body: { SelectedDate: formatDate(date, TIME_IN_SECONDS), ClassroomId: classroomId },
    reply: list(Activity),
    signal,
  });
}
