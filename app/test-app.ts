import { createSampleSchool, type SampleOptions } from '../sample-school';
import { readSettings } from '../server/settings';
import { App } from './app';

/** The whole app over a sample school of its own, with a host that records what it is told. */
export function testApp(options?: SampleOptions) {
  const school = createSampleSchool(options);
  const calls: { method: string; values: unknown[] }[] = [];
  let password = '';
  let callApp = (_method: string, _argument: string) => {};
  const app = new App({
    settings: readSettings({}).page,
    storage: { readAll: () => ({}), write: () => {}, remove: () => {} },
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
    fetch: school.fetch,
  });
  return {
    app,
    school,
    /** What the host was told, by method. */
    calls,
    callApp: (method: string, argument = '') => callApp(method, argument),
    /** Begins where a sign-in has ended. */
    signIn(userName: string, password = 'Matkhau1') {
      app.storage.write('cacheUsername', userName);
      void app.platform.passwords.write(userName, password);
      app.session.saveLogin(school.sessionOf(userName));
    },
  };
}
