/*
 * Tests how news reaches a teacher: in the list of notifications, as a push message to the service
 * worker, and through the app that hosts this one. The tests put news into the sample school,
 * deliver it to the worker over the browser's debugging protocol, and play the tap on a
 * notification inside the worker itself. The last test replaces the browser's push subscription
 * and answers the token requests, so that it can tell which token each sign-in registers. The
 * worker has to be active before anything is pushed to it.
 */
import type { BrowserContext, Page, Worker } from '@playwright/test';
import type { SampleSchool } from '../sample-school';
import { conversationsOf, Writer } from '../sample-school/messages/conversations';
import { happens } from '../sample-school/notifications/news';
import { serveFiles } from '../server/files';
import type { AppFiles } from '../server/server';
import { readSettings } from '../server/settings';
import { test as base, expect } from './app';
import { top } from './on-screen';

/**
 * The appFiles fixture below serves the built app with these settings. It has worker scope, so it
 * is set up once for each test worker and shared by the tests that run there.
 */
const settings = readSettings({
  FIREBASE_PROJECT_ID: 'school',
  FIREBASE_API_KEY: 'key',
  FIREBASE_APP_ID: '1:2:web:3',
  FIREBASE_SENDER_ID: '2',
  FIREBASE_PUSH_KEY: 'BPublicKey',
});

/** The app as it is where push messages are set up. */
const test = base.extend<object, { appFiles: AppFiles }>({
  appFiles: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads what a fixture needs from it
    async ({}, use) => use(serveFiles('dist', settings)),
    { scope: 'worker' },
  ],
});

/** Parents' words, and the news of them that comes just now. */
function parentsWrite({ schools: [place] }: SampleSchool, title: string) {
  // Takes the first parent's message that has words, since the tests look for them on the page.
  // While the conversations stay as they are, each call finds the same message, whatever title it
  // is given.
  const message = place.children
    .flatMap((child) => conversationsOf(place).of(child))
    .find(({ CreatorType, MessageContent }) => CreatorType === Writer.parent && MessageContent);
  if (!message) throw new Error('No parent writes');
  const { child, StudentMessageId, MessageContent } = message;
  const news = {
    kind: 7,
    child,
    title,
    text: 'Phụ huynh gửi lời nhắn',
    extra: { StudentMessageId },
  };
  // happens also makes the news known to the school: the first test pushes nothing and still finds
  // it in the list.
  return { words: MessageContent, data: happens(place, news) };
}

test('a notification leads to the message that it is about, and is read then', async ({
  page,
  school,
  signIn,
}) => {
  const { words } = parentsWrite(school, 'Tin mới');
  await signIn('newer');
  await page.goto('/');
  await page.getByRole('button', { name: 'Thông báo' }).tap();
  await page.getByRole('button', { name: 'Chưa đọc: Tin mới' }).tap();
  await expect(top(page).getByText(words)).toBeVisible();
  await page.goBack();
  // The match must be exact, because the name of an unread entry, "Chưa đọc: Tin mới", contains
  // this title too.
  await expect(page.getByRole('button', { name: 'Tin mới', exact: true })).toBeVisible();
  expect(school.log.filter(({ path }) => path.includes('Notifications/Status'))).toHaveLength(1);
});

/** What the platform does when a message comes. */
async function pusher(context: BrowserContext, page: Page) {
  // Such a session exists only in Chromium-based browsers, so these tests cannot run in others.
  const session = await context.newCDPSession(page);
  // The listener is in place before ServiceWorker.enable is sent, so a registration reported right
  // away is not missed. Updates with an empty list are passed over.
  const known = new Promise<string>((resolve) => {
    session.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      if (registrations[0]) resolve(registrations[0].registrationId);
    });
  });
  await session.send('ServiceWorker.enable');
  const registrationId = await known;
  // Taken from the page's address, so the page must have opened the app before pusher is called.
  const { origin } = new URL(page.url());
  // What comes before the worker is active is lost.
  await page.evaluate(async () => void (await navigator.serviceWorker.ready));
  return (data: object) =>
    session.send('ServiceWorker.deliverPushMessage', {
      origin,
      registrationId,
      data: JSON.stringify({ data }),
    });
}

const shown = (worker: Worker) =>
  worker.evaluate(async () => {
    const { registration } = self as unknown as ServiceWorkerGlobal;
    return (await registration.getNotifications()).map(({ title, body }) => `${title}: ${body}`);
  });

/**
 * Describes just the parts of the worker's global scope that the tests touch, as self is typed for
 * a page here. openWindow is unknown so that a test can put its own function there.
 */
interface ServiceWorkerGlobal {
  registration: ServiceWorkerRegistration;
  clients: { openWindow: unknown; matchAll: (options: object) => Promise<unknown[]> };
}

const tapFirst = (worker: Worker) =>
  worker.evaluate(async () => {
    const { registration } = self as unknown as ServiceWorkerGlobal;
    const [notification] = await registration.getNotifications();
    // A plain event gets the two members that a handler for a notification tap relies on.
    // waitUntil does nothing, so tapFirst returns without waiting for what the handler has
    // started.
    const event = new Event('notificationclick');
    Object.assign(event, { notification, waitUntil: () => {} });
    self.dispatchEvent(event);
  });

test('a push message shows, reaches the open list, and leads to its page, also into a closed app', async ({
  context,
  page,
  school,
  signIn,
}) => {
  await context.grantPermissions(['notifications']);
  await signIn('teacher');
  // Waiting begins before the page loads, since the worker may start during the load.
  const coming = context.waitForEvent('serviceworker');
  await page.goto('/');
  await page.getByRole('button', { name: 'Thông báo' }).tap();
  const worker = await coming;
  const push = await pusher(context, page);

  const first = parentsWrite(school, 'Tin mới');
  await push(first.data);
  await expect(page.getByRole('button', { name: 'Chưa đọc: Tin mới' })).toBeVisible();
  await expect.poll(() => shown(worker)).toEqual(['Tin mới: Phụ huynh gửi lời nhắn']);
  await tapFirst(worker);
  // One page lies over the list: the tap led into the app that was already open.
  await expect(page.locator('#root > section')).toHaveCount(2);
  await expect(top(page).getByText(first.words)).toBeVisible();
  // The tap has also removed the notification, so the next tapFirst finds the new one and not this
  // one.
  await expect.poll(() => shown(worker)).toEqual([]);

  await page.goBack();
  await push(parentsWrite(school, 'Tin sau').data);
  // Leaving for a blank page closes the app while the worker lives on.
  await page.goto('about:blank');
  // Only a real tap may open a window; here the test does.
  await worker.evaluate(() => {
    const { clients } = self as unknown as ServiceWorkerGlobal;
    clients.openWindow = async () => {
      for (;;) {
        // A page that has just loaded may not be under the worker's control yet and would be
        // missing without includeUncontrolled.
        const [opened] = await clients.matchAll({ type: 'window', includeUncontrolled: true });
        if (opened) return opened;
        await new Promise((resolve) => setTimeout(resolve, 10));
      }
    };
  });
  // The handler now waits in openWindow for a window, looking every 10 milliseconds; the page
  // opened next is the one it finds.
  await tapFirst(worker);
  await page.goto('/');
  await expect(top(page).getByText(first.words)).toBeVisible();
});

test('the host lays its news feed over the tab as long as nothing else does', async ({
  page,
  host,
  signIn,
}) => {
  await signIn('newer');
  await page.goto('/');
  await page.getByRole('button', { name: 'Bảng tin' }).tap();
  const told = async () => (await host.calls()).filter(({ method }) => /NewsFeedView/.test(method));
  await expect.poll(told).toHaveLength(1);
  const [shown] = await told();
  const place = JSON.parse(shown?.values[0] as string);
  const bar = await page.getByRole('navigation').boundingBox();
  expect(place).toMatchObject({ x: 0, y: 0, width: 390 });
  // The lower edge of the feed may touch the navigation bar but not cover it.
  expect(place.y + place.height).toBeLessThanOrEqual(bar?.y ?? 0);

  await host.call('postIsInvalid', '');
  await page.getByRole('button', { name: 'Đóng' }).tap();
  await page.getByRole('button', { name: 'Trang chủ' }).tap();
  const methods = async () => (await told()).map(({ method }) => method.slice(0, 4));
  // Shown with the tab, hidden under the message about the invalid post, shown again once that is
  // closed, and hidden on leaving the tab. The first four letters of each method are enough to
  // tell the two apart.
  await expect.poll(methods).toEqual(['show', 'hide', 'show', 'hide']);
});

test('signing out ends the messages; the next user gets a token of her own', async ({
  context,
  page,
  school,
  signIn,
}) => {
  await context.grantPermissions(['notifications']);
  // The browser's way to the push platform, which there is none to here.
  await page.addInitScript(() => {
    let current: object | null = null;
    let count = 0;
    // The number rises with each new subscription, so an endpoint tells which one it belongs to.
    const subscription = () => ({
      endpoint: `https://push.example/${++count}`,
      getKey: () => new ArrayBuffer(8),
      unsubscribe: async () => {
        current = null;
      },
    });
    Object.assign(PushManager.prototype, {
      getSubscription: async () => current,
      subscribe: async () => {
        // A subscription that still exists is handed out again; a new one, with the next number,
        // is made only after unsubscribe has cleared it.
        current ??= subscription();
        return current;
      },
    });
  });
  await context.route('https://*.googleapis.com/**', (route) => {
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' };
    const { web } = route.request().postDataJSON() ?? {};
    const authToken = { token: 'a.b.c', expiresIn: '600000s' };
    // A request that carries web data asks for a push token and gets one named after its endpoint.
    // Others get the answer to an installation. The headers are needed because the app runs on
    // another origin, and the browser would withhold the answer.
    const json = web
      ? { token: `for ${web.endpoint}` }
      : { fid: 'id', refreshToken: 'r', authToken };
    return route.fulfill({ headers, json });
  });
  // A start may register the same token twice, which changes nothing.
  const tokens = () => {
    const devices = school.log.filter(
      ({ method, path }) => method === 'POST' && path.endsWith('Devices'),
    );
    return [...new Set(devices.map(({ body }) => (body as { DeviceToken: string }).DeviceToken))];
  };

  await signIn('teacher');
  await page.goto('/');
  await expect.poll(tokens).toEqual(['for https://push.example/1']);

  // The next request to Devices fails, which falls into signing out; the new user must get a token
  // of her own even so.
  school.faults.add({ path: 'Devices', times: 1, status: 503 });
  await page.getByRole('button', { name: 'Thiết lập' }).last().tap();
  await page.getByRole('button', { name: 'Đăng xuất' }).tap();
  await page.getByRole('button', { name: 'Đồng ý' }).tap();
  await page.getByLabel('Tên đăng nhập').fill('newer');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  await page.getByLabel('Mật khẩu', { exact: true }).fill('Matkhau1');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  // Equal tokens count once, so a second one appears only if the old subscription was ended and a
  // new one made. Had it been kept, the count would stay at 1.
  await expect.poll(() => tokens().length).toBe(2);
});
