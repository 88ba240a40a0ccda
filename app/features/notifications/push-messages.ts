import type { App } from '#app.ts';
import { registerDevice } from '#session/push-device.ts';
import type { Topic } from '#state/changes.ts';
import { t } from '#text/translate.ts';
import { askForNotifications } from './ask-for-notifications';
import { topicsOf } from './kinds';
import { readTapped } from './records';

/** Follows the messages that the browser brings, from the first page on. */
export function followPush(app: App) {
  announceMessages(app);
  app.events.on('homeOpened', () => takeToken(app));
  app.events.on('returned', () => returnToApp(app));
  // The first home may have opened already.
  void takeToken(app);
}

/** Tells the service under which token messages reach this device, whenever that comes. */
async function takeToken({ platform, session, service }: App) {
  const { push } = platform;
  const { account, storage } = session;
  if (!session.isLoggedIn) return;
  const token = await push.token().catch((error) => console.debug('No push messages:', error));
  if (!token) return;
  // It came after its user had left.
  if (!session.isLoggedIn) return push.giveUp();
  if (session.account !== account || token === storage.read('deviceToken')) return;
  storage.write('deviceToken', token);
  await registerDevice(service, session);
}

/**
 * What a message tells of is read again where it shows, but not while nobody looks: a page would
 * count as read what the parents have just written.
 */
function announceMessages({ platform, events, changes }: App) {
  const missed = new Set<Topic>();
  let isHidden = false;
  const announce = () => {
    if (isHidden || missed.size === 0) return;
    changes.announce(...missed);
    missed.clear();
  };
  platform.push.on('arrived', (data) => {
    for (const topic of topicsOf(readTapped(data)?.target?.kind)) missed.add(topic);
    announce();
  });
  events.on('hidden', () => {
    isHidden = true;
  });
  events.on('returned', () => {
    isHidden = false;
    announce();
  });
}

const PATIENCE = 5000;

/** Clears what was shown meanwhile. Who has not allowed messages is asked again a little later. */
function returnToApp(app: App) {
  const { push } = app.platform;
  push.clear().catch((error) => console.debug('Messages stay:', error));
  const ask = async () => {
    await new Promise((resolve) => setTimeout(resolve, PATIENCE));
    if (!app.session.isLoggedIn) return;
    // They may have been allowed meanwhile, or the start was without a connection.
    if (push.permission === 'granted') return void takeToken(app);
    if (!(await askForNotifications(app.layers))) return;
    if (push.permission === 'default') void push.askPermission().then(() => takeToken(app));
    else
      app.toasts.show('warning', t('Cô vui lòng cho phép thông báo trong cài đặt của trình duyệt'));
  };
  return app.task(ask, { key: 'notification permission', cover: false });
}
