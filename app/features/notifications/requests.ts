/*
 * Reads notifications a page at a time and marks one or all of them as read. The functions hold no
 * state: each makes its request on the service it is handed, and nothing here updates a list
 * already read.
 */
import { pageOf } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import type { LoginUser } from '#session/records.ts';
import type { Page } from '#state/paged-list.ts';
import { Notification } from './records';

/** What happened to the children and to the staff, and what is new on the news feed. */
export type NotificationList = 'Teacher' | 'Feeds';

export function fetchNotifications(
  service: Service,
  which: NotificationList,
  { skip, take }: Page,
  signal?: AbortSignal,
): Promise<Notification[]> {
  const options = { query: { skip, take }, reply: pageOf(Notification), signal };
  return service.get('notification', `Notifications/${which}`, options);
}

export async function markRead(service: Service, id: string) {
  // An empty id ends here without a request.
  if (!id) return;
  const options = { query: { id }, body: { id } };
  await service.put('notification', 'Notifications/Status', options);
}

export async function markAllRead(service: Service, { UserId, TavoId }: LoginUser) {
  // A missing id travels as null in the body but as an empty string in the query below.
  const body = { userId: UserId ?? null, tavoId: TavoId ?? null };
  const query = { userId: UserId ?? '', tavoId: TavoId ?? '' };
  const options = { query, body };
  await service.put('notification', 'Notifications/Reads/Status', options);
}
