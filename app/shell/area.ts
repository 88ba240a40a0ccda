import type { App } from '#app.ts';
import { registerDevice } from '#session/push-device.ts';
import { appModes } from '#session/roles.ts';
import { refreshHolidays, refreshSchoolClasses, syncSessionData } from '#session/sync.ts';
import type { PlainRouteName } from './routes';

/** Reads the session's data again: teacher, classes, school options. */
export function syncSession({ service, session, host }: App): Promise<void> {
  return syncSessionData(service, session, host);
}

/** The same while a home is open. Who has another role by now is taken to its home. */
export async function refreshSession(app: App) {
  const { mode } = app;
  await syncSession(app);
  if (app.mode !== mode) app.openHome();
}

/** Tells the host application in which area the user works. */
export function announceMode({ host, session }: App) {
  host.call('AppModeType', appModes[session.mode].hostCode);
}

/** What follows whenever a home opens. Nobody waits for it. */
export function followUp(app: App) {
  if (!app.session.isLoggedIn) return;
  refreshInBackground(app);
  app.events.fire('homeOpened');
}

/** What all screens may need, but none waits for. */
function refreshInBackground({ service, session }: App) {
  void refreshHolidays(service, session);
  void refreshSchoolClasses(service, session);
  void registerDevice(service, session);
}

/** What a bad line has held back at the start would else be missing until the next one. */
export function refreshMissing({ service, session, storage }: App) {
  if (!storage.read('cacheHolidayList')) void refreshHolidays(service, session);
  if (!storage.read('cacheAllClass')) void refreshSchoolClasses(service, session);
}

/** Refreshes the whole area and returns to its home; then opens the route, if one is given. */
export async function refreshArea(app: App, route?: PlainRouteName) {
  await app.task(() => refreshSession(app), { key: 'refreshArea', cover: true });
  if (!app.session.isLoggedIn) return;
  refreshInBackground(app);
  app.navigator.backToFirst();
  app.events.fire('refreshAppplicationEvent');
  if (route) void app.navigator.open(route);
}
