import type { App } from '#app.ts';
import { isOutdated } from '#features/account/app-version.ts';
import { showInvalidPost } from '#shell/invalid-post.tsx';
import { areas } from './areas';
import { hostNotification } from './host-notification';
import { kindName } from './kinds';
import { type Notification, readTapped } from './records';
import { markRead } from './requests';

/** Every tap on a notification ends here, wherever it was: what the app can't open, the host does. */
export function openNotification(app: App, notification: Notification) {
  const { target } = notification;
  const name = kindName(target?.kind);
  const [, destination] = (name && areas[app.area].kinds[name]) ?? [];
  if (target && destination) return void destination(app, target);
  if (name === 'managerDeletePost') return void showInvalidPost(app.layers);
  app.host.call('ActionClickNotification', hostNotification(notification));
}

/** Opens what was tapped on the lock screen or in the host application. */
export function openTapped(app: App, data: unknown) {
  // The sign-in shows already, or that this version works no longer.
  if (!app.session.isLoggedIn || isOutdated(app)) return;
  const notification = readTapped(data);
  if (!notification) return console.debug('Không thực hiện parse json từ data native');
  if (areas[app.area].marksTapped) {
    markRead(app.service, notification.id)
      .then(() => app.changes.announce('notifications'))
      .catch((error) => console.debug('Not marked as read:', error));
  }
  openNotification(app, notification);
}
