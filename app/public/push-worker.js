// Shows push messages, also while the app is closed, and tells its open pages what came and what
// was tapped. It does no more: pages and requests go past it.

self.addEventListener('push', (event) => event.waitUntil(show(event.data)));

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(open(event.notification.data));
});

async function show(message) {
  const { title, alert = '', Id = '', ...rest } = dataOf(message);
  const data = { title, alert, Id, ...rest };
  // One that comes twice shows once.
  await self.registration.showNotification(title || 'Thông báo', { body: alert, tag: Id, data });
  for (const page of await openPages()) page.postMessage({ push: 'arrived', data });
}

async function open(data) {
  const [last] = await openPages();
  const page = last
    ? await last.focus().catch(() => last)
    : // Its messages wait until it listens.
      await self.clients.openWindow('/');
  page?.postMessage({ push: 'tapped', data });
}

/** The last used one first. Other pages of this address are documents. */
async function openPages() {
  const pages = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  return pages.filter(({ url }) => new URL(url).pathname === '/');
}

function dataOf(message) {
  try {
    return message.json().data ?? {};
  } catch {
    return {};
  }
}
