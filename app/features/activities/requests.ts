import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { formatDate } from '#text/dates.ts';
import { Activity } from './records';

export interface ClassDay {
  classroomId: string | undefined;
  date: Date;
}

export function fetchActivities(
  service: Service,
  { classroomId, date }: ClassDay,
  signal: AbortSignal,
): Promise<Activity[]> {
  return service.ask('business', 'teacher-mobile/activitys/list-by-date', {
    body: { SelectedDate: formatDate(date, 'yyyy-MM-ddTHH:mm:ss'), ClassroomId: classroomId },
    reply: list(Activity),
    signal,
  });
}
