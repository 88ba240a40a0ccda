import { createSampleSchool, type SampleOptions } from '../sample-school';
import { readSettings } from '../server/settings';
import { App, type Platform } from './app';
import { noPush } from './platform/push';
import { syncSession } from './shell/area';
import { testStorage } from './test-storage';

/** The whole app over a sample school of its own, with a host that records what it is told. */
export function testApp(options?: SampleOptions) {
  const school = createSampleSchool(options);
  const calls: { method: string; values: unknown[] }[] = [];
  let password = '';
  let callApp = (_method: string, _argument: string) => {};
  const storage = testStorage();
  const platform: Platform = {
    settings: readSettings({}).page,
    storage: storage(),
    passwords: {
      read: async () => password,
      write: async (_userName, value) => {
        password = value;
      },
    },
    host: {
      call: (method, ...values) => calls.push({ method, values }),
      listen: (handler) => {
        callApp = handler;
      },
    },
    device: {
      isOnline: async () => true,
      onVisibility: () => {},
      openOutside: () => {},
      describe: async () => ({ model: 'Phone 1', system: 'System 2' }),
      writeMail: async () => true,
    },
    analytics: { logEvent: () => {}, setUserId: () => {}, setUserProperties: () => {} },
    push: noPush,
    fetch: school.fetch,
  };
  const app = new App(platform);
  /** Begins where a sign-in has ended. */
  const signIn = (userName: string) => {
    app.storage.write('cacheUsername', userName);
    void app.platform.passwords.write(userName, 'Matkhau1');
    app.session.saveLogin(school.sessionOf(userName));
  };
  return {
    app,
    /** The app in another window of the same browser. */
    openWindow: () => new App({ ...platform, storage: storage() }),
    school,
    /** What the host was told, by method. */
    calls,
    callApp: (method: string, argument = '') => callApp(method, argument),
    signIn,
    /** The same, with all that the session reads of the teacher and her school. */
    async enter(userName: string) {
      signIn(userName);
      await syncSession(app);
    },
  };
}
