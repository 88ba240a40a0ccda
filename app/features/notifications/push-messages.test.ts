/*
 * Runs `followPush` against a made-up push platform whose token and messages come when a test
 * releases them. That makes the awkward orders testable: a token that comes after its user has
 * left, messages while the app is hidden, quick returns one after another. Results are read from
 * the requests logged by the test school, the announced changes and the number of open layers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noPush } from '#platform/push.ts';
import { testApp } from '#test-app.ts';
import { followPush } from './push-messages';

/** A browser that brings messages: a token and news come whenever the test says so. */
function started({ permission = 'granted' as NotificationPermission } = {}) {
  const test = testApp();
  // Replaced by the resolver of the newest token promise each time a token is asked for.
  let give = (_token: string) => {};
  let arrive = (_data: unknown) => {};
  const push = {
    ...noPush,
    permission: permission as NotificationPermission,
    token: vi.fn(() => new Promise<string>((resolve) => (give = resolve))),
    giveUp: vi.fn(async () => {}),
    clear: vi.fn(async () => {}),
    // Keeps the listener for arriving messages, so that a test can call it.
    on: (event: string, heard: typeof arrive) => {
      if (event === 'arrived') arrive = heard;
    },
  };
  // Set before `followPush`, which subscribes and asks for a token at once; the sign-in comes
  // first too, as nothing is asked for without a user.
  test.app.platform.push = push;
  test.signIn('teacher');
  followPush(test.app);
  const registered = () =>
    test.school.log.filter(({ method }) => method === 'POST').map(({ body }) => body);
  return {
    ...test,
    push,
    registered,
    // Looks up `give` at the time of the call; handing out the variable itself would fix the empty
    // function from the start.
    give: (token: string) => give(token),
    arrive: (data: object) => arrive(data),
  };
}

test('a late token is registered when it comes, once', async () => {
  const { app, push, registered, give } = started();
  // `followPush` asks once and each opened home asks again, so request number `before + 1` is
  // pending at each step.
  for (const [before, token] of ['one', 'one', 'two'].entries()) {
    await vi.waitFor(() => expect(push.token).toHaveBeenCalledTimes(before + 1));
    give(token);
    app.events.fire('homeOpened');
  }
  // Three tokens come but two are registered, because the second 'one' equals the stored token.
  const tokens = [{ DeviceToken: 'one' }, { DeviceToken: 'two' }];
  await vi.waitFor(() => expect(registered()).toMatchObject(tokens));
});

test.each([
  ['signing out while the service is out of reach', true],
  ['the end of the session', false],
])('after %s no message comes, and the next user gets a token of their own', async (_, asked) => {
  const { app, school, push, registered, give, signIn } = started();
  app.storage.write('deviceToken', 'old');
  // Fails the first request about devices; the sign-out must drop the token all the same.
  school.faults.add({ path: 'Devices', times: 1, status: 503 });
  if (asked) await app.signOut();
  else app.endExpiredSession();
  expect(push.giveUp).toHaveBeenCalledOnce();
  expect(app.storage.read('deviceToken')).toBeUndefined();
  // Answers the request made at the start, whose user is gone, so the token is given up a second
  // time instead of stored.
  give('too late');
  await vi.waitFor(() => expect(push.giveUp).toHaveBeenCalledTimes(2));
  signIn('newer');
  expect(registered()).toEqual([]);
});

test('a message is news for the lists that are open, and for what it is about', () => {
  const { app, arrive } = started();
  const { mark } = app.changes;
  arrive({ NotificationType: '12', title: 'Dặn thuốc' });
  expect(app.changes.since(mark)).toEqual(['notifications', 'medicine']);
  expect(app.changes.news).toBe(1);
});

test('what comes while nobody looks is news when the user is back', async () => {
  const { app, arrive } = started();
  const { mark } = app.changes;
  const told = () => [app.changes.news, app.changes.since(mark)];
  app.events.fire('hidden');
  await Promise.resolve();
  // Two messages of one kind are gathered into the same topics and announced once, so the news
  // counts 1 and not 2.
  for (const _message of [1, 2]) arrive({ NotificationType: '7', title: 'Lời nhắn' });
  expect(told()).toEqual([0, []]);
  app.events.fire('returned');
  await Promise.resolve();
  expect(told()).toEqual([1, ['notifications', 'messages']]);
});

// Only `setTimeout` is faked, which is what the delay before asking uses.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout'] }));
afterEach(() => void vi.useRealTimers());

test.each([
  ['granted', 0],
  ['default', 1],
  ['denied', 1],
] as const)(
  'with the permission %s, %i sheets ask for it on each return',
  async (permission, sheets) => {
    const { app, push } = started({ permission });
    for (const time of [1, 2]) {
      // Both returns clear the shown messages, hence 2 calls for each round, but they share one
      // task and so lead to one sheet at most.
      for (const _quickReturn of [1, 2]) app.events.fire('returned');
      await vi.advanceTimersByTimeAsync(0);
      expect(push.clear).toHaveBeenCalledTimes(2 * time);
      // 4900 ms is just short of the 5000 ms delay; the 100 ms below complete it.
      await vi.advanceTimersByTimeAsync(4900);
      expect(app.layers.openCount).toBe(0);
      await vi.advanceTimersByTimeAsync(100);
      expect(app.layers.openCount).toBe(sheets);
      // Closing the sheet lets the task end, so that the second round can ask again.
      await app.layers.back();
      await vi.advanceTimersByTimeAsync(10);
    }
  },
);
