import './platform/old-browsers';
import './ui/base.css';
import { autorun, configure, when } from 'mobx';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { App } from './app';
import { sentAnalytics } from './platform/analytics';
import { browserDevice } from './platform/device';
import { pageHost } from './platform/host';
import { browserPasswordStore } from './platform/password-store';
import { browserPush, noPush } from './platform/push';
import { readPageSettings } from './platform/settings';
import { browserStorage } from './platform/storage';
import { appModes } from './session/roles';
import { followHistory } from './shell/history';
import { answerHost } from './shell/host-calls';
import { keepAboveKeyboard } from './shell/keyboard';
import { fetchAgain, fetchAhead, fetchQuestion, offerNewStart } from './shell/late-code';
import { Lifecycle } from './shell/lifecycle';
import { Root } from './shell/root';
import { loadFont } from './ui/font';
import { guardTaps } from './ui/moved';

configure({ enforceActions: 'never' });

const settings = readPageSettings();
const app = new App({
  settings,
  storage: browserStorage(),
  passwords: browserPasswordStore(),
  host: pageHost(),
  device: browserDevice(),
  analytics: sentAnalytics(settings.firebase),
  push: window.ServiceNative ? noPush : browserPush(settings.firebase),
});

const root = document.getElementById('root') as HTMLElement;
const font = () =>
  loadFont(() => root.hasChildNodes()).catch((error) => console.debug('No font:', error));
// Whoever was here before has it at hand; the first time it would take the line from the first page.
if (app.storage.read('cacheUsername')) void font();
else setTimeout(font, 5000);

autorun(() => {
  document.documentElement.dataset.area = appModes[app.mode].area;
});
answerHost(app);
fetchAgain();
offerNewStart(app);

// What comes up by itself brings its code when it is its turn.
const versions = () => import('./features/account/prompts/new-version');
const agreements = () => import('./features/account/prompts/agreements');
const pushMessages = () => import('./features/notifications/push-messages');
const notifications = () => import('./features/notifications/open-notification');
app.events.on('started', async () => (await versions()).checkVersion(app));
app.events.on('returned', async () => (await versions()).checkVersionDaily(app));
app.events.on('homeOpened', async () => (await agreements()).checkAgreements(app));
if (app.platform.push.permission) {
  app.events.on('started', async () => (await pushMessages()).followPush(app));
}

const lifecycle = new Lifecycle(app, async (data) => (await notifications()).openTapped(app, data));
lifecycle.start();
root.addEventListener('pointerdown', lifecycle.followDay, { capture: true });
followHistory(app.layers);
guardTaps(root, app.layers);

// A first page that is here at once spares the phone the drawing of one that is coming.
const isHere = when(() => app.navigator.pages[0]?.opened !== undefined);
void Promise.race([isHere, new Promise((late) => setTimeout(late, 200))]).then(() => {
  keepAboveKeyboard(root);
  // At once: what else waits for its turn just now is less urgent.
  flushSync(() => createRoot(root).render(<Root app={app} />));
});

// What the next taps need, once the first page has had the line for itself; the help on lost
// connections can't be fetched any more when it is wanted.
setTimeout(async () => {
  // Without a connection just then, each comes when it is wanted.
  await Promise.allSettled([
    import('./ui/overlays/sheet-view'),
    fetchQuestion(),
    import('./features/account/information/network-help'),
  ]);
  fetchAhead(app);
}, 5000);
