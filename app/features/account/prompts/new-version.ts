import type { App } from '#app.ts';
import { isSameDate } from '#text/dates.ts';
import { FORCED_UPDATE } from '../app-version';
import { screen } from './new-version-page';
import { fetchNewVersion } from './requests';

const KEY = 'newVersion';

/** Tells the user of a newer version; without a connection or news nothing happens. */
export function checkVersion(app: App) {
  const check = async () => {
    const reply = await fetchNewVersion(app.service).catch((error) => console.debug(error));
    const argumentForceUpdate = reply?.IsForceUpdate === true;
    if (!argumentForceUpdate && !reply?.IsUpdateNewVersion) return;
    const args = { argumentForceUpdate, argumentWhatNew: reply.UpdateNewVersionWhatNew };
    const name = argumentForceUpdate ? FORCED_UPDATE : KEY;
    do {
      await app.navigator.openScreen(name, async () => screen, args);
      // Whatever else closes the open pages, a version that is no longer supported stays covered.
    } while (argumentForceUpdate);
  };
  return app.task(check, { key: KEY, cover: false });
}

/** On a return to the app, the first one of the day is enough. */
export async function checkVersionDaily(app: App) {
  const { storage } = app;
  const last = new Date(storage.read('cacheCheckUpdate') ?? '');
  if (isSameDate(last, new Date()) || app.isWriting(KEY)) return;
  storage.write('cacheCheckUpdate', new Date().toISOString());
  await checkVersion(app);
}
