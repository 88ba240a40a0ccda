/*
 * Calls the app as the host does and checks what answerHost makes of it in the session, the
 * storage, the toasts and the school's log. heard signs a teacher in, connects answerHost and
 * returns call, which sends the prepared message each time it is run. Tests that need another
 * message send it with callApp.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { followUp } from './area';
import { answerHost } from './host-calls';

function heard(method: string, argument: unknown = '') {
  const test = testApp();
  test.signIn('teacher');
  answerHost(test.app);
  // Text goes out as it is and anything else as JSON; a plain token like 'abc' would else arrive
  // in quotes.
  const call = () =>
    test.callApp(method, typeof argument === 'string' ? argument : JSON.stringify(argument));
  return { ...test, call };
}

test('renewed tokens are kept as far as they came, and not after signing out', async () => {
  const { app, call } = heard('ActionUpdateToken', { AccessToken: '', RefreshToken: 'new' });
  const { token } = app.session;
  call();
  // The empty AccessToken leaves the token in use alone, while the RefreshToken beside it is still
  // taken over.
  expect(app.session).toMatchObject({ token, refreshToken: 'new' });
  await app.signOut();
  // The same message once more, now without a session: taking it would leave 'new' behind for
  // whoever signs in next.
  call();
  expect(app.session.refreshToken).toBe('');
});

test('a device token is registered at once; an empty one leaves the one that is known', async () => {
  const { app, school, call, callApp } = heard('DataDeviceToken', 'abc');
  call();
  callApp('DataDeviceToken');
  expect(app.storage.read('deviceToken')).toBe('abc');
  const DeviceToken = 'abc';
  // The array has to match in length too, so one request is expected here, not one for each
  // message.
  await vi.waitFor(() => expect(school.log).toMatchObject([{ body: { DeviceToken } }]));
});

test('a device token of the host also serves who signs in after the session has expired', async () => {
  const { app, school, call, signIn } = heard('DataDeviceToken', 'abc');
  const registered = { body: { DeviceToken: 'abc' } };
  call();
  await vi.waitFor(() => expect(school.log).toMatchObject([registered]));
  app.endExpiredSession();
  signIn('newer');
  // Runs what an opening home sets off, registerDevice among it. The host sends no second token,
  // so the one from before the expiry has to serve.
  followUp(app);
  await vi.waitFor(() => expect(school.log).toMatchObject([registered, registered]));
});

test('an event of the host is logged with its quantity, if it has one', () => {
  const event = { feature: { feature: 'Khác' }, action: { action: 'Xem' } };
  const { app, callApp, call } = heard('ActionAnalytic', event);
  const log = vi.spyOn(app.platform.analytics, 'logEvent');
  call();
  callApp('ActionAnalytic', JSON.stringify({ ...event, quantity: 3 }));
  const [without, with3] = log.mock.calls.map(([, parameters]) => parameters);
  // Analytics.log leaves the key out when there is no extra value, instead of sending it as
  // undefined.
  expect(without).not.toHaveProperty('a_metainfo');
  expect(with3).toMatchObject({ a_feature_group: 'Khác', a_action_name: 'Xem', a_metainfo: 3 });
});

test('a post that is gone is spoken of in a dialog', async () => {
  const { app, call } = heard('postIsInvalid');
  call();
  await vi.waitFor(() => expect(app.layers.openCount).toBe(1));
});

test('an expired session ends once, and is told of over any other toast', async () => {
  const { app, call, calls, callApp } = heard('ExpiredToken');
  // An older toast is open already, so the word about the session has to take its place.
  app.toasts.show('success', 'Đã lưu');
  call();
  callApp('ExpiredToken');
  // Two messages lead to one ActionLogout: the second finds the session ended and must not tell
  // the host again.
  expect(calls.map(({ method }) => method)).toEqual(['ActionLogout']);
  await vi.waitFor(() => expect(app.toasts.toast?.text).toMatch('Phiên làm việc đã hết hạn'));
});

test('a call that nobody knows only leaves a word in the log', () => {
  // Keeps the output quiet and counts it; the call itself must not throw either.
  const print = vi.spyOn(console, 'debug').mockImplementation(() => {});
  heard('NobodyKnowsThis').call();
  expect(print).toHaveBeenCalledOnce();
});
